#include "engine/ui/NineSlice.h"

namespace engine {

NineSlice::NineSlice(const Sprite& sprite, glm::vec2 min, glm::vec2 max) {
    // Widths of the left and lower border, and of the right and upper border, in texture pixels.
    const glm::vec2 low(sprite.border.x, sprite.border.w), high(sprite.border.z, sprite.border.y);

    // The borders shrink if the rectangle is too small for them.
    const glm::vec2 size = max - min;
    const glm::vec2 edges = (low + high) / sprite.density;
    const glm::vec2 scale(edges.x > size.x ? size.x / edges.x : 1, edges.y > size.y ? size.y / edges.y : 1);
    lines[0] = min;
    lines[1] = min + low / sprite.density * scale;
    lines[2] = max - high / sprite.density * scale;
    lines[3] = max;

    // In the texture, y increases downwards.
    const glm::vec2 textureSize(sprite.texture->width, sprite.texture->height);
    const glm::vec2 lowerLeft(sprite.position.x, sprite.position.y + sprite.size.y);
    const glm::vec2 upperRight(sprite.position.x + sprite.size.x, sprite.position.y);
    uvs[0][0] = lowerLeft / textureSize;
    uvs[0][1] = (lowerLeft + glm::vec2(low.x, -low.y)) / textureSize;
    uvs[1][0] = uvs[0][1];
    uvs[1][1] = (upperRight + glm::vec2(-high.x, high.y)) / textureSize;
    uvs[2][0] = uvs[1][1];
    uvs[2][1] = upperRight / textureSize;

    // If the part between two borders is larger than the space for it, it is cropped at both ends.
    const glm::vec2 middle = (sprite.size - low - high) / sprite.density;
    const glm::vec2 visible = lines[2] - lines[1];
    for (int axis = 0; axis < 2; ++axis) {
        const bool isBetweenBorders = low[axis] != 0 && high[axis] != 0;
        if (!isBetweenBorders || visible[axis] >= middle[axis]) continue;
        const float hidden = (uvs[1][1][axis] - uvs[1][0][axis]) * (1 - visible[axis] / middle[axis]);
        uvs[1][0][axis] += hidden / 2;
        uvs[1][1][axis] -= hidden / 2;
    }
}

}  // namespace engine
