#pragma once
#include <glm/vec2.hpp>

#include "engine/resources/Texture.h"

namespace engine {

// How a sprite fills a rectangle: three columns and rows, the outer ones as wide as its borders. A sprite
// without borders has only the middle one; borders that don't fit shrink. Between borders the middle is
// stretched, never squeezed, which would blur the lines along the sides: a small one shows a part of it.
struct SpriteGrid {
    glm::vec2 places[4];  // the lines between them, from the lower left corner
    glm::vec2 uvs[3][2];  // where each column and row begins and ends

    SpriteGrid(const Sprite& sprite, glm::vec2 min, glm::vec2 max);

    // Runs for every cell that has a size, with its lower left and upper right corners.
    template <class Visit>
    void ForCells(Visit visit) const {
        for (int y = 0; y < 3; ++y)
            for (int x = 0; x < 3; ++x)
                if (places[x].x < places[x + 1].x && places[y].y < places[y + 1].y)
                    visit(glm::vec2(places[x].x, places[y].y), glm::vec2(places[x + 1].x, places[y + 1].y),
                          glm::vec2(uvs[x][0].x, uvs[y][0].y), glm::vec2(uvs[x][1].x, uvs[y][1].y));
    }
};

}  // namespace engine
