#pragma once
#include <boost/describe/enum.hpp>
#include <glm/vec2.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Alignment, TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom,
                        BottomRight)

// Returns the alignment as a pair of fractions: x from 0 (left) to 1 (right), y from 0 (top) to 1 (bottom).
inline glm::vec2 AlignmentFraction(Alignment alignment) {
    int index = static_cast<int>(alignment);
    return {static_cast<float>(index % 3) / 2, static_cast<float>(index / 3) / 2};
}

}  // namespace engine
