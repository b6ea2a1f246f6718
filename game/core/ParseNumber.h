#pragma once
#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

namespace game {

// Parses a string that consists only of a number. Returns std::nullopt if the string contains other
// characters or the number is out of range.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    T number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || std::isnan(number)) return std::nullopt;
    return number;
}

}  // namespace game
