#pragma once
#include <algorithm>
#include <cstdint>

namespace game {

// What a host sends may lie near the limit of an integer: reckon in more bits, and keep to the limit after
// it.
constexpr int WithinInt(double value) {
    return static_cast<int>(std::clamp<double>(value, INT32_MIN, INT32_MAX));
}

}  // namespace game
