#pragma once
#include <optional>
#include <string_view>

namespace game {

// Parses a whole number from the configuration table, which is edited by hand. Accepts surrounding white
// space and a leading sign.
std::optional<int> ParseConfigInt(std::string_view text);

// Parses a decimal number from the configuration table. In addition to the formats of ParseConfigInt, accepts
// thousands separators ("1,500.5"), an exponent, a trailing sign, a currency symbol, and parentheses around a
// negative number.
std::optional<float> ParseConfigFloat(std::string_view text);

}  // namespace game
