#pragma once
#include <algorithm>
#include <cstdint>

namespace game {

// Clamps a value to the range of int. Sums of numbers from the server can overflow an int, so add them as
// double and clamp the result.
constexpr int ClampToInt(double value) {
    return static_cast<int>(std::clamp<double>(value, INT32_MIN, INT32_MAX));
}

}  // namespace game
