/*
 * Walks the fields that a record has described with Boost.Describe and builds copying, comparison
 * and log output on that walk. WalkFields hands each field's name and member pointer to a visitor,
 * first for the type itself and then for its described bases. AllFieldsEquals and ValueEquals call
 * each other to descend through nested records, lists and dictionaries, and ToDefaultString
 * descends in the same way. The serializable flag is passed down the whole way and leaves out the
 * fields named in notSerialized.
 */
#pragma once
#include <boost/describe/bases.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/core/EnumNames.h"

// Copying, comparing and printing of records by the list of their described fields. A field that can be
// absent is a std::optional, a nested record that several may share a std::shared_ptr. Fields that never
// leave the program are named by the record:
//   static constexpr std::string_view notSerialized[] = {"FootballerMasterData"};
namespace game {

// True for a class with a Boost description of its members. Types without one fall through to the
// last branch of ValueEquals and ToDefaultString.
template <class T>
concept Described = std::is_class_v<T> && boost::describe::has_describe_members<T>::value;

namespace detail {

template <class T>
struct IsOptional : std::false_type {};
template <class T>
struct IsOptional<std::optional<T>> : std::true_type {};
template <class T>
struct IsShared : std::false_type {};
template <class T>
struct IsShared<std::shared_ptr<T>> : std::true_type {};
template <class T>
struct IsList : std::false_type {};
template <class T, class A>
struct IsList<std::vector<T, A>> : std::true_type {};
template <class T, std::size_t N>
struct IsList<std::array<T, N>> : std::true_type {};
// Matches std::map and std::unordered_map alike, since both have these two member types.
template <class T>
concept Dictionary = requires {
    typename T::key_type;
    typename T::mapped_type;
};

template <class Owner>
constexpr bool IsSerialized(std::string_view field) {
    // A record without a notSerialized list has all its fields serialized. The requires test keeps
    // the code compiling for such types.
    if constexpr (requires { Owner::notSerialized; })
        for (std::string_view name : Owner::notSerialized)
            if (name == field) return false;
    return true;
}

// The fields that a type declares itself, then those of its base, whose private ones don't take part.
template <class T, unsigned Access, class F>
void WalkFields(bool serializable, bool isDeclaredOnly, F&& visit) {
    using Own = boost::describe::describe_members<T, Access>;
    // Each field is checked against the list of the class that describes it. A name listed in a
    // derived class therefore doesn't hide a field of its base.
    boost::mp11::mp_for_each<Own>([&](auto member) {
        if (!serializable || IsSerialized<T>(member.name)) visit(member.name, member.pointer);
    });
    if constexpr (boost::describe::has_describe_bases<T>::value) {
        if (isDeclaredOnly) return;
        using Bases = boost::describe::describe_bases<T, boost::describe::mod_any_access>;
        // Bases without a description are skipped. The recursive call passes false for
        // isDeclaredOnly, because this point isn't reached when it is true.
        boost::mp11::mp_for_each<Bases>([&](auto base) {
            using Base = typename decltype(base)::type;
            if constexpr (boost::describe::has_describe_members<Base>::value)
                WalkFields<Base, boost::describe::mod_public | boost::describe::mod_protected>(serializable,
                                                                                               false, visit);
        });
    }
}

}  // namespace detail

// Calls visit(name, field) for every field: the type's own in their declared order, then its base's.
template <class T, class F>
void ForEachField(T& record, F&& visit, bool serializable = true) {
    // T is const when a const record is visited, but the description belongs to the plain type, so
    // const is removed first.
    detail::WalkFields<std::remove_const_t<T>, boost::describe::mod_any_access>(
        serializable, false, [&](const char* name, auto pointer) { visit(name, record.*pointer); });
}

namespace Utility {

// Declared ahead, because the functions below call it and it calls them in turn.
template <class T>
bool ValueEquals(const T& left, const T& right, bool serializable);

// Copies every field; lists and dictionaries become new ones, nested records behind a shared_ptr stay shared.
template <class T>
void AllFieldsCopy(T& dest, const std::type_identity_t<T>& src, bool serializable,
                   bool isDeclaredOnly = false) {
    if (&dest == &src) return;
    // With serializable set, the fields in notSerialized keep the value they had in dest.
    detail::WalkFields<T, boost::describe::mod_any_access>(
        serializable, isDeclaredOnly, [&](const char*, auto pointer) { dest.*pointer = src.*pointer; });
}

// T is deduced from the left record alone. A derived record may be passed on the right and is then
// compared as the left type.
template <class T>
bool AllFieldsEquals(const T& left, const std::type_identity_t<T>& right, bool serializable) {
    if (&left == &right) return true;
    bool equal = true;
    detail::WalkFields<T, boost::describe::mod_any_access>(
        serializable, false, [&](const char*, auto pointer) {
            // The walk can't be stopped early, but once equal is false the remaining fields are no
            // longer compared.
            equal = equal && ValueEquals(left.*pointer, right.*pointer, serializable);
        });
    return equal;
}

template <class List>
bool ListEquals(const List& left, const List& right, bool serializable = true) {
    if (left.size() != right.size()) return false;
    // The element type is given explicitly, because indexing a std::vector<bool> may yield a proxy
    // object instead of a bool.
    for (std::size_t i = 0; i < left.size(); ++i)
        if (!ValueEquals<typename List::value_type>(left[i], right[i], serializable)) return false;
    return true;
}

template <class Map>
bool DictionaryEquals(const Map& left, const Map& right, bool serializable = true) {
    // Keys are unique, so equal sizes and finding each left key on the right mean that the key
    // sets match. Keys {1, 2} and {1, 3} have equal sizes, but 2 isn't found. The order of the
    // entries doesn't matter.
    if (left.size() != right.size()) return false;
    for (const auto& [key, value] : left) {
        auto found = right.find(key);
        if (found == right.end() || !ValueEquals(value, found->second, serializable)) return false;
    }
    return true;
}

template <class T>
bool ValueEquals(const T& left, const T& right, bool serializable) {
    if constexpr (detail::IsOptional<T>::value || detail::IsShared<T>::value) {
        // Two absent values are equal, and an absent one differs from any present one. Present
        // values are compared by content, so two separate shared records with the same fields are
        // equal.
        if (!left || !right) return !left == !right;
        return ValueEquals(*left, *right, serializable);
    } else if constexpr (detail::IsList<T>::value) {
        return ListEquals(left, right, serializable);
    } else if constexpr (detail::Dictionary<T>) {
        return DictionaryEquals(left, right, serializable);
    } else if constexpr (Described<T>) {
        return AllFieldsEquals(left, right, serializable);
    } else {
        // A NaN differs from itself here, so a copy of a record that contains one isn't equal to
        // the original.
        return left == right;
    }
}

// The text of a value in logs: texts in quotes, lists as "< [0]=1, [1]=2 >", records with a line a field.
template <class T>
std::string ToDefaultString(const T& value, bool serializable = true) {
    if constexpr (detail::IsOptional<T>::value || detail::IsShared<T>::value) {
        return value ? ToDefaultString(*value, serializable) : "(null)";
    } else if constexpr (std::is_enum_v<T>) {
        // Enums without a described list of names are printed as their number.
        if constexpr (boost::describe::has_describe_enumerators<T>::value)
            return EnumName(value);
        else
            return Join(static_cast<std::int64_t>(value));
    } else if constexpr (std::is_arithmetic_v<T>) {
        return Join(value);
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
        return Join('"' + std::string(value) + '"');
    } else if constexpr (detail::IsList<T>::value || detail::Dictionary<T>) {
        // An empty list or dictionary comes out as both brackets with two spaces between them.
        std::string text = "< ";
        std::size_t index = 0;
        for (const auto& entry : value) {
            if (index > 0) text += ", ";
            if constexpr (detail::Dictionary<T>)
                text += "[" + ToDefaultString(entry.first, serializable) +
                        "]=" + ToDefaultString(entry.second, serializable);
            else
                text += "[" + std::to_string(index) +
                        "]=" + ToDefaultString<typename T::value_type>(entry, serializable);
            ++index;
        }
        return text + " >";
    } else if constexpr (Described<T>) {
        // Fields are indented by four spaces at every depth, so the fields of a nested record line
        // up with those of the outer one.
        std::string text = std::string(TypeName<T>()) + "{\n";
        bool first = true;
        auto write = [&]<class Field>(const char* name, const Field& field) {
            text += std::string(first ? "" : ",\n") + "    " + name + "=";
            first = false;
            if constexpr (std::is_same_v<Field, std::string>)
                text += field;  // unquoted inside a record
            else if constexpr (std::is_same_v<Field, std::optional<std::string>>)
                text += field ? *field : "(null)";
            else
                text += ToDefaultString(field, serializable);
        };
        ForEachField(value, write, serializable);
        return text + "\n}";
    } else {
        // Any other type needs a ToString method, or this doesn't compile.
        return value.ToString();
    }
}

}  // namespace Utility
}  // namespace game
