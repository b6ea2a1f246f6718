/*
 * Divides a rectangle into three columns and rows according to the borders of a sprite.
 */
#include "engine/ui/SpriteGrid.h"

namespace engine {

SpriteGrid::SpriteGrid(const Sprite& sprite, glm::vec2 min, glm::vec2 max) {
    glm::vec2 size = max - min;
    glm::vec2 low(sprite.border.x, sprite.border.w), high(sprite.border.z, sprite.border.y);
    glm::vec2 edges = (low + high) / sprite.density;
    // Borders that together exceed the rectangle shrink in proportion. Borders of 10 and 20 in a
    // width of 20 get the scale 20 / 30, become about 6.7 and 13.3, and meet without overlapping.
    glm::vec2 scale(edges.x > size.x ? size.x / edges.x : 1, edges.y > size.y ? size.y / edges.y : 1);
    places[0] = min;
    places[1] = min + low / sprite.density * scale;
    places[2] = max - high / sprite.density * scale;
    places[3] = max;
    glm::vec2 pixels(sprite.texture->width, sprite.texture->height);
    glm::vec2 from(sprite.position.x, sprite.position.y + sprite.size.y);
    glm::vec2 to(sprite.position.x + sprite.size.x, sprite.position.y);
    uvs[0] = from / pixels;
    uvs[1] = (from + glm::vec2(low.x, -low.y)) / pixels;
    uvs[2] = (to + glm::vec2(-high.x, high.y)) / pixels;
    uvs[3] = to / pixels;
}

}  // namespace engine
