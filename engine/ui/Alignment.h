#pragma once
#include <boost/describe/enum.hpp>
#include <glm/vec2.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Alignment, TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom,
                        BottomRight)

// Returns the alignment as a pair of fractions: x from 0 (left) to 1 (right), y from 0 (top) to 1 (bottom).
inline glm::vec2 AlignmentFraction(Alignment alignment) {
    const int column = static_cast<int>(alignment) % 3, row = static_cast<int>(alignment) / 3;
    return {column / 2.0f, row / 2.0f};
}

}  // namespace engine
