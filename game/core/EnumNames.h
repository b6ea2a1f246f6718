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

// Describes an enumeration of up to 104 members, as BOOST_DESCRIBE_ENUM does for 52: the members stand in two
// lists in parentheses.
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

// The members of a described enumeration, in their declared order.
template <class E>
std::span<const EnumMember> EnumMembers() {
    using List = boost::mp11::mp_rename<boost::describe::describe_enumerators<E>, boost::mp11::mp_list>;
    static constexpr auto members = detail::EnumMembersOf(List());
    return members;
}

// The member's name; a value that is no member shows its number.
template <class E>
std::string EnumName(E value) {
    for (const auto& member : EnumMembers<E>())
        if (member.value == static_cast<std::int64_t>(value)) return std::string(member.name);
    return std::to_string(static_cast<std::int64_t>(value));
}

// The member of exactly that name.
template <class E>
std::optional<E> FindEnumValue(std::string_view name) {
    for (const auto& member : EnumMembers<E>())
        if (member.name == name) return static_cast<E>(member.value);
    return std::nullopt;
}

namespace Utility {

bool IsCountMark(std::string_view memberName);

// Whether the value is a declared member; the members Kind and LimitValue only mark counts and ranges.
template <class E>
bool IsEnumDefined(std::int64_t value) {
    for (const auto& member : EnumMembers<E>())
        if (member.value == value) return !IsCountMark(member.name);
    return false;
}

template <class E>
E EnumClamp(E checkValue, E defaultValue) {
    return IsEnumDefined<E>(static_cast<std::int64_t>(checkValue)) ? checkValue : defaultValue;
}

// The member of that name; anything else is logged and gives the zero value.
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
