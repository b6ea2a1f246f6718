/*
 * Draws a texture as a single quad over the whole rectangle; the setters invalidate the mesh that
 * Build fills.
 */
#include "engine/ui/RawImage.h"

#include "engine/core/Register.h"
#include "engine/ui/UiMesh.h"

namespace engine {

void RawImage::SetTexture(TextureRef texture) {
    if (Texture == texture) return;
    Texture = std::move(texture);
    InvalidateMesh();
}

void RawImage::SetUvRect(glm::vec4 rect) {
    UvRect = rect;
    InvalidateMesh();
}

void RawImage::SetNativeSize() {
    if (Texture) transform().SetSize({Texture->width * UvRect.z, Texture->height * UvRect.w});
}

void RawImage::Build(UiMesh& mesh) const {
    // V runs opposite to the rectangle's y: the default (0, 0, 1, 1) gives uvMin (0, 1) and uvMax
    // (1, 0).
    const glm::vec2 uvMin(UvRect.x, 1 - UvRect.y), uvMax(UvRect.x + UvRect.z, 1 - UvRect.y - UvRect.w);
    const int texture = mesh.AddTexture(Texture);
    mesh.AddQuad({transform().RectMin(), transform().RectMax()}, {uvMin, uvMax}, Color, texture);
}

REGISTER_COMPONENT(RawImage)

}  // namespace engine
