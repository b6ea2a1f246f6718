#include "engine/ui/NineSlice.h"

namespace engine {

NineSlice::NineSlice(const Sprite& sprite, glm::vec2 min, glm::vec2 max) {
    // Widths of the borders in texture pixels.
    const glm::vec2 leftAndBottom(sprite.border.x, sprite.border.w);
    const glm::vec2 rightAndTop(sprite.border.z, sprite.border.y);

    // The borders shrink if the rectangle is too small for them.
    const glm::vec2 size = max - min;
    const glm::vec2 borders = (leftAndBottom + rightAndTop) / sprite.density;
    const glm::vec2 borderScale(borders.x > size.x ? size.x / borders.x : 1,
                                borders.y > size.y ? size.y / borders.y : 1);
    lines[0] = min;
    lines[1] = min + leftAndBottom / sprite.density * borderScale;
    lines[2] = max - rightAndTop / sprite.density * borderScale;
    lines[3] = max;

    // In the texture, y increases downwards.
    const glm::vec2 textureSize(sprite.texture->width, sprite.texture->height);
    const glm::vec2 lowerLeft(sprite.position.x, sprite.position.y + sprite.size.y);
    const glm::vec2 upperRight(sprite.position.x + sprite.size.x, sprite.position.y);
    glm::vec2 middleStart = (lowerLeft + glm::vec2(leftAndBottom.x, -leftAndBottom.y)) / textureSize;
    glm::vec2 middleEnd = (upperRight + glm::vec2(-rightAndTop.x, rightAndTop.y)) / textureSize;
    uvs[0][0] = lowerLeft / textureSize;
    uvs[0][1] = middleStart;
    uvs[2][0] = middleEnd;
    uvs[2][1] = upperRight / textureSize;

    // If the part between two borders is larger than the space for it, it is cropped at both ends.
    const glm::vec2 middleSize = (sprite.size - leftAndBottom - rightAndTop) / sprite.density;
    const glm::vec2 visibleSize = lines[2] - lines[1];
    for (int axis = 0; axis < 2; ++axis) {
        const bool isBetweenBorders = leftAndBottom[axis] != 0 && rightAndTop[axis] != 0;
        if (!isBetweenBorders || visibleSize[axis] >= middleSize[axis]) continue;
        const float hiddenUv =
            (middleEnd[axis] - middleStart[axis]) * (1 - visibleSize[axis] / middleSize[axis]);
        middleStart[axis] += hiddenUv / 2;
        middleEnd[axis] -= hiddenUv / 2;
    }
    uvs[1][0] = middleStart;
    uvs[1][1] = middleEnd;
}

}  // namespace engine
