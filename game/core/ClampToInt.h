#pragma once
#include <algorithm>
#include <cstdint>

namespace game {

// Clamps a value to the range of int. To add up numbers from a server, which may be close to the limits of
// int, add them as double and pass the sum to this function.
constexpr int ClampToInt(double value) {
    return static_cast<int>(std::clamp<double>(value, INT32_MIN, INT32_MAX));
}

}  // namespace game
