#pragma once
#include <algorithm>
#include <cstdint>

namespace game {

// Clamps a value to the range of int. Numbers from a server can be close to the limits of int, so add them up
// as double before calling this.
constexpr int ClampToInt(double value) {
    return static_cast<int>(std::clamp<double>(value, INT32_MIN, INT32_MAX));
}

}  // namespace game
