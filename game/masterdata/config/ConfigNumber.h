#pragma once
#include <optional>
#include <string_view>

namespace game {

// Parse numbers from the configuration table, which is edited by hand. Both functions accept surrounding
// white space and a leading sign.
std::optional<int> ParseConfigInt(std::string_view text);

// Also accepts thousands separators ("1,500.5"), an exponent, a trailing sign, a currency symbol, and
// parentheses around a negative number.
std::optional<float> ParseConfigFloat(std::string_view text);

}  // namespace game
