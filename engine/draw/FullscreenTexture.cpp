/*
 * Draws the texture as one quad over the camera's whole view. PaintAll finds the component through
 * the camera, does nothing without an active one that has a texture, and keeps the quad between
 * calls.
 */
#include "engine/draw/FullscreenTexture.h"

#include "engine/core/Register.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {

void FullscreenTexture::PaintAll(const engine::Camera* camera) {
    Ptr<FullscreenTexture> fullscreenTexture = camera ? camera->Get<FullscreenTexture>() : nullptr;
    if (!fullscreenTexture || !fullscreenTexture->IsActiveAndEnabled() || !fullscreenTexture->Texture) return;

    QuadBuffer& quads = fullscreenTexture->quads;
    // Checks for an empty batch list first, because a new component has no textures[0] to compare.
    const bool isOutdated =
        quads.batches.empty() || quads.batches[0].textures[0] != fullscreenTexture->Texture;
    if (isOutdated) fullscreenTexture->Build();
    Renderer::Draw(quads, Renderer::ViewportToClip(*camera));
}

// Creates a single quad that fills the view.
void FullscreenTexture::Build() {
    quads.vertices.clear();
    for (glm::vec2 corner : quadCorners) {
        QuadVertex v;
        v.position = glm::vec3(corner * 2.0f - 1.0f, 0);
        // Corner (0, 0) lands at (-1, -1) with uv (0, 1).
        v.uv = {corner.x, 1 - corner.y};
        v.texture = 0;
        quads.vertices.push_back(v);
    }
    quads.FinishAsSingleBatch({Texture});
}

REGISTER_COMPONENT(FullscreenTexture)

}  // namespace engine
