#pragma once
#include <glm/vec2.hpp>

#include "engine/resources/Texture.h"

namespace engine {

// Divides a sprite and the rectangle that it fills into 3 x 3 cells. The sprite's borders keep their width,
// or shrink if they don't fit. The part between two borders is stretched to fill a larger rectangle, but
// cropped to fit a smaller one, because compressing it would blur lines along the edges.
struct NineSlice {
    glm::vec2 lines[4];   // x and y positions of the grid lines, from the lower left to the upper right
    glm::vec2 uvs[3][2];  // start and end of each column (x) and row (y) in the texture

    NineSlice(const Sprite& sprite, glm::vec2 min, glm::vec2 max);

    // Calls visit(min, max, uvMin, uvMax) for every non-empty cell: the positions and texture coordinates of
    // its lower left and upper right corners.
    template <class Visit>
    void ForEachCell(Visit visit) const {
        for (int y = 0; y < 3; ++y)
            for (int x = 0; x < 3; ++x)
                if (lines[x].x < lines[x + 1].x && lines[y].y < lines[y + 1].y)
                    visit(glm::vec2(lines[x].x, lines[y].y), glm::vec2(lines[x + 1].x, lines[y + 1].y),
                          glm::vec2(uvs[x][0].x, uvs[y][0].y), glm::vec2(uvs[x][1].x, uvs[y][1].y));
    }
};

}  // namespace engine
