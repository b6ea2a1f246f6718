/*
 * Creates render textures for fields that are read from content or copied, so that each such field
 * owns a separate texture.
 */
#include "engine/draw/RenderTexture.h"

#include "engine/core/FieldTraits.h"

namespace engine {

void FieldTraits<RenderTextureRef>::Read(const ContentNode& from, RenderTextureRef& field,
                                         ReferenceResolver& resolver) {
    glm::vec2 size(0);
    ReadField(from, size, resolver);
    // Tested before the casts below, which drop fractions: 512.9 becomes 512, while 0.9 would
    // become 0.
    if (size.x < 1 || size.y < 1 || size.x > 4096 || size.y > 4096)
        from.FailExpecting("a width and a height from 1 to 4096 pixels");
    field = std::make_shared<RenderTexture>("", static_cast<int>(size.x), static_cast<int>(size.y));
}

void FieldTraits<RenderTextureRef>::Copy(const RenderTextureRef& from, RenderTextureRef& to) {
    // Pixels and maxCachedFrames aren't carried over, so the copy starts with maxCachedFrames at
    // 0.
    to = from ? std::make_shared<RenderTexture>(from->name, from->width, from->height) : nullptr;
}

}  // namespace engine
