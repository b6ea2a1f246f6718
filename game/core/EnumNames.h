#pragma once
#include <array>
#include <boost/describe/enum.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "game/core/Debug.h"
#include "game/core/TypeName.h"

// Replacement for BOOST_DESCRIBE_ENUM, which supports at most 52 enumerators. This macro supports up to 104.
// Pass the enumerators as two lists, each in parentheses.
#define DESCRIBE_LONG_ENUM(E, First, Second)                      \
    BOOST_DESCRIBE_MAYBE_UNUSED BOOST_DESCRIBE_ENUM_BEGIN(E)      \
        DESCRIBE_LONG_ENUM_PART(E, DESCRIBE_LONG_ENUM_OPEN First) \
            DESCRIBE_LONG_ENUM_PART(E, DESCRIBE_LONG_ENUM_OPEN Second) BOOST_DESCRIBE_ENUM_END(E)
#define DESCRIBE_LONG_ENUM_OPEN(...) __VA_ARGS__
#define DESCRIBE_LONG_ENUM_PART(E, ...) BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, E, __VA_ARGS__)

namespace game {

struct EnumMember {
    std::int64_t value;
    std::string_view name;
};

namespace detail {

template <class... D>
constexpr std::array<EnumMember, sizeof...(D)> EnumMembersOf(boost::mp11::mp_list<D...>) {
    return {EnumMember{static_cast<std::int64_t>(D::value), D::name}...};
}

}  // namespace detail

// Returns all enumerators of an enumeration that is described with BOOST_DESCRIBE_ENUM, in declaration order.
template <class E>
std::span<const EnumMember> EnumMembers() {
    using List = boost::mp11::mp_rename<boost::describe::describe_enumerators<E>, boost::mp11::mp_list>;
    static constexpr auto members = detail::EnumMembersOf(List());
    return members;
}

// Returns the name of an enumerator. If the value isn't a defined enumerator, returns its number.
template <class E>
std::string EnumName(E value) {
    for (const auto& member : EnumMembers<E>())
        if (member.value == static_cast<std::int64_t>(value)) return std::string(member.name);
    return std::to_string(static_cast<std::int64_t>(value));
}

// Returns the enumerator with the given name (case-sensitive), if it exists.
template <class E>
std::optional<E> FindEnumValue(std::string_view name) {
    for (const auto& member : EnumMembers<E>())
        if (member.name == name) return static_cast<E>(member.value);
    return std::nullopt;
}

namespace Utility {

bool IsRangeMarker(std::string_view memberName);

// Returns true if the value is a defined enumerator. Enumerators named Kind or LimitValue don't count,
// because they only mark the end of the range.
template <class E>
bool IsEnumDefined(std::int64_t value) {
    for (const auto& member : EnumMembers<E>())
        if (member.value == value) return !IsRangeMarker(member.name);
    return false;
}

// Returns the value if it is a defined enumerator, otherwise the default value.
template <class E>
E EnumClamp(E checkValue, E defaultValue) {
    return IsEnumDefined<E>(static_cast<std::int64_t>(checkValue)) ? checkValue : defaultValue;
}

// Returns the enumerator with the given name. If it doesn't exist, logs an error and returns the value 0.
template <class E>
E GetEnumValue(std::string_view valueName) {
    if (valueName.empty()) {
        Debug::LogError("value name is empty");
        return E{};
    }
    if (auto value = FindEnumValue<E>(valueName)) return *value;
    Debug::LogError("not found value name=[", valueName, "] in enum class type=", FullTypeName<E>());
    return E{};
}

}  // namespace Utility
}  // namespace game
