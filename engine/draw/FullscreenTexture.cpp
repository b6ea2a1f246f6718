#include "engine/draw/FullscreenTexture.h"

#include "engine/core/Register.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {

void FullscreenTexture::PaintAll(const engine::Camera* camera) {
    Ptr<FullscreenTexture> fullscreenTexture = camera ? camera->Get<FullscreenTexture>() : nullptr;
    if (!fullscreenTexture || !fullscreenTexture->IsActiveAndEnabled() || !fullscreenTexture->Texture) return;
    QuadBuffer& quads = fullscreenTexture->quads;
    if (quads.batches.empty() || quads.batches[0].textures[0] != fullscreenTexture->Texture) {
        quads.vertices.clear();
        for (glm::vec2 corner : {glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1), glm::vec2(1, 0)}) {
            QuadVertex v;
            v.position = glm::vec3(corner * 2.0f - 1.0f, 0);
            v.uv = {corner.x, 1 - corner.y};
            v.texture = 0;
            quads.vertices.push_back(v);
        }
        quads.batches = {{{fullscreenTexture->Texture}, 0, 1}};
        ++quads.version;
    }
    Renderer::Draw(quads, glm::mat4(1));
}

REGISTER_COMPONENT(FullscreenTexture)

}  // namespace engine
