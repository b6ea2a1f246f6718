#pragma once
#include <boost/describe/enum.hpp>
#include <glm/vec2.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Alignment, TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom,
                        BottomRight)

// Returns the fractions of the free space left of (x) and above (y) an aligned element: 0, 0.5 or 1.
inline glm::vec2 AlignmentFraction(Alignment alignment) {
    int index = static_cast<int>(alignment);
    return {static_cast<float>(index % 3) / 2, static_cast<float>(index / 3) / 2};
}

}  // namespace engine
