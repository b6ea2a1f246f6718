#pragma once
#include <boost/describe/enum.hpp>
#include <glm/vec2.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Alignment, TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom,
                        BottomRight)

// How much of the free space lies to the left and above: 0, a half or 1.
inline glm::vec2 ShareBefore(Alignment alignment) {
    int index = static_cast<int>(alignment);
    return {static_cast<float>(index % 3) / 2, static_cast<float>(index / 3) / 2};
}

}  // namespace engine
