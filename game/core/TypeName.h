#pragma once
#include <string_view>

// Stands outside the game's namespace, whose name the compiler would leave out otherwise.
template <class T>
constexpr std::string_view TextThatNamesType() {
    return __PRETTY_FUNCTION__;
}

namespace game {

// A type's name with its namespaces and enclosing classes, as it is written in code.
template <class T>
constexpr std::string_view FullTypeName() {
    std::string_view text = TextThatNamesType<T>();
    text.remove_prefix(text.find("T = ") + 4);
    return text.substr(0, text.find_first_of(";]"));
}

// The same without them: "UserPoint", "TextManager".
template <class T>
constexpr std::string_view TypeName() {
    std::string_view name = FullTypeName<T>();
    auto end = name.substr(0, name.find('<')).rfind("::");
    return end == std::string_view::npos ? name : name.substr(end + 2);
}

}  // namespace game
