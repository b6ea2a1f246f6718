#pragma once
#include <optional>
#include <string_view>

namespace game {

// Numbers as people write them into the configuration table. Both allow white space around the number and a
// sign before it.
std::optional<int> ParseConfigInt(std::string_view text);

// Also allows groups of digits ("1,500.5"), an exponent, a sign after the number, a currency sign, and
// brackets around a negative number.
std::optional<float> ParseConfigFloat(std::string_view text);

}  // namespace game
