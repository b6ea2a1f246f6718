#include "engine/ui/NineSlice.h"

namespace engine {

NineSlice::NineSlice(const Sprite& sprite, glm::vec2 min, glm::vec2 max) {
    glm::vec2 size = max - min;
    glm::vec2 low(sprite.border.x, sprite.border.w), high(sprite.border.z, sprite.border.y);
    glm::vec2 edges = (low + high) / sprite.density;
    glm::vec2 scale(edges.x > size.x ? size.x / edges.x : 1, edges.y > size.y ? size.y / edges.y : 1);
    lines[0] = min;
    lines[1] = min + low / sprite.density * scale;
    lines[2] = max - high / sprite.density * scale;
    lines[3] = max;
    glm::vec2 pixels(sprite.texture->width, sprite.texture->height);
    glm::vec2 from(sprite.position.x, sprite.position.y + sprite.size.y);
    glm::vec2 to(sprite.position.x + sprite.size.x, sprite.position.y);
    uvs[0][0] = from / pixels;
    uvs[0][1] = uvs[1][0] = (from + glm::vec2(low.x, -low.y)) / pixels;
    uvs[1][1] = uvs[2][0] = (to + glm::vec2(-high.x, high.y)) / pixels;
    uvs[2][1] = to / pixels;
    const glm::vec2 middle = (sprite.size - low - high) / sprite.density, visible = lines[2] - lines[1];
    for (int axis = 0; axis < 2; ++axis) {
        if (low[axis] == 0 || high[axis] == 0 || visible[axis] >= middle[axis]) continue;
        const float hidden = (uvs[1][1][axis] - uvs[1][0][axis]) * (1 - visible[axis] / middle[axis]);
        uvs[1][0][axis] += hidden / 2;
        uvs[1][1][axis] -= hidden / 2;
    }
}

}  // namespace engine
