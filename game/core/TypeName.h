#pragma once
#include <string_view>

// Returns this function's signature, which contains the name of T. Must be declared outside of namespace
// game. Otherwise, the compiler omits "game::" from the name.
template <class T>
constexpr std::string_view PrettyFunctionOf() {
    return __PRETTY_FUNCTION__;
}

namespace game {

// Returns the qualified name of a type as it appears in code, such as "game::UserPoint".
template <class T>
constexpr std::string_view FullTypeName() {
    std::string_view text = PrettyFunctionOf<T>();
    text.remove_prefix(text.find("T = ") + 4);
    return text.substr(0, text.find_first_of(";]"));
}

// Returns the unqualified name of a type, such as "UserPoint".
template <class T>
constexpr std::string_view TypeName() {
    std::string_view name = FullTypeName<T>();
    auto end = name.substr(0, name.find('<')).rfind("::");
    return end == std::string_view::npos ? name : name.substr(end + 2);
}

}  // namespace game
