#pragma once
#include <glm/vec2.hpp>

#include "engine/resources/Texture.h"

namespace engine {

// Divides a sprite and the rectangle that it fills into three columns and three rows. The outer columns and
// rows are as wide as the sprite's borders, or narrower if the borders don't fit. The middle ones are
// stretched. If there is too little space between two borders, the middle is cropped instead of compressed,
// because compression would blur lines along the edges. A sprite without borders has only the middle cell.
struct NineSlice {
    glm::vec2 lines[4];   // x and y positions of the grid lines, from the lower left to the upper right
    glm::vec2 uvs[3][2];  // start and end of each column (x) and row (y) in the texture

    NineSlice(const Sprite& sprite, glm::vec2 min, glm::vec2 max);

    // Calls visit(min, max, uvMin, uvMax) for every non-empty cell: the positions and texture coordinates of
    // its lower left and upper right corners.
    template <class Visit>
    void ForCells(Visit visit) const {
        for (int y = 0; y < 3; ++y)
            for (int x = 0; x < 3; ++x)
                if (lines[x].x < lines[x + 1].x && lines[y].y < lines[y + 1].y)
                    visit(glm::vec2(lines[x].x, lines[y].y), glm::vec2(lines[x + 1].x, lines[y + 1].y),
                          glm::vec2(uvs[x][0].x, uvs[y][0].y), glm::vec2(uvs[x][1].x, uvs[y][1].y));
    }
};

}  // namespace engine
