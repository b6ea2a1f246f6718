#include "engine/draw/Vignette.h"

#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/Register.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {
namespace {

constexpr int segments = 48;
// The opacity increases with the distance r from the centre: it is Color.a * (slope * r - threshold), rounded
// to a multiple of Color.a / Steps.
constexpr float slope = 1.25f, threshold = 0.3f;
// One unit of distance from Middle, as a fraction of the view's width (x) and height (y).
constexpr glm::vec2 unitRadius(1 / 1.1f, 1);

}  // namespace

// Creates concentric rings that get darker outwards. The last ring extends beyond the view.
void Vignette::Build() {
    quads.vertices.clear();
    auto edge = [&](float step) {
        return step > static_cast<float>(Steps)
                   ? 4.0f
                   : ((step - 0.5f) / static_cast<float>(Steps) + threshold) / slope;
    };
    for (int step = 1; step <= Steps; ++step) {
        float inner = edge(static_cast<float>(step)), outer = edge(static_cast<float>(step + 1));
        for (int i = 0; i < segments; ++i) {
            for (auto [at, radius] : {std::pair(i, inner), {i, outer}, {i + 1, outer}, {i + 1, inner}}) {
                float angle = static_cast<float>(at) / segments * glm::two_pi<float>();
                QuadVertex v;
                glm::vec2 position =
                    Middle + glm::vec2(std::sin(angle), std::cos(angle)) * unitRadius * radius;
                v.position = glm::vec3(position * 2.0f - 1.0f, 0);
                for (int c = 0; c < 3; ++c)
                    v.color[c] = static_cast<std::uint8_t>(std::lround(Color[c] * 255));
                v.color[3] = static_cast<std::uint8_t>(
                    std::lround(Color.a * static_cast<float>(step) / static_cast<float>(Steps) * 255));
                quads.vertices.push_back(v);
            }
        }
    }
    quads.batches = {{{}, 0, static_cast<int>(quads.vertices.size() / 4)}};
    ++quads.version;
}

void Vignette::PaintAll(const engine::Camera* camera) {
    Ptr<Vignette> vignette = camera ? camera->Get<Vignette>() : nullptr;
    if (!vignette || !vignette->IsActiveAndEnabled()) return;
    if (vignette->quads.vertices.empty()) vignette->Build();
    Renderer::Draw(vignette->quads, glm::scale(glm::mat4(1), glm::vec3(1, camera->Target ? -1 : 1, 1)));
}

REGISTER_COMPONENT(Vignette)

}  // namespace engine
