#include "engine/draw/FullscreenTexture.h"

#include "engine/core/Register.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {

void FullscreenTexture::PaintAll(const engine::Camera* camera) {
    Ptr<FullscreenTexture> shown = camera ? camera->Get<FullscreenTexture>() : nullptr;
    if (!shown || !shown->IsActiveAndEnabled() || !shown->Texture) return;
    QuadBuffer& quads = shown->quads;
    if (quads.batches.empty() || quads.batches[0].textures[0] != shown->Texture) {
        quads.vertices.clear();
        for (glm::vec2 corner : {glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1), glm::vec2(1, 0)}) {
            QuadVertex v;
            v.position = glm::vec3(corner * 2.0f - 1.0f, 0);
            v.uv = {corner.x, 1 - corner.y};
            v.texture = 0;
            quads.vertices.push_back(v);
        }
        quads.batches = {{{shown->Texture}, 0, 1}};
        ++quads.version;
    }
    Renderer::Draw(quads, glm::mat4(1));
}

REGISTER_COMPONENT(FullscreenTexture)

}  // namespace engine
