#include "engine/draw/Vignette.h"

#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/Register.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {
namespace {

constexpr int corners = 48;
constexpr float clear = 0.3f, slope = 1.25f;  // how wide the clear part is, how fast it darkens
constexpr glm::vec2 shape(1 / 1.1f, 1);

}  // namespace

// Rings about the middle, each a step darker; the last one reaches beyond the picture.
void Vignette::Make() {
    quads.vertices.clear();
    auto edge = [&](float step) {
        return step > static_cast<float>(Steps) ? 4.0f
                                                : ((step - 0.5f) / static_cast<float>(Steps) + clear) / slope;
    };
    for (int step = 1; step <= Steps; ++step) {
        float inner = edge(static_cast<float>(step)), outer = edge(static_cast<float>(step + 1));
        for (int i = 0; i < corners; ++i) {
            for (auto [at, radius] : {std::pair(i, inner), {i, outer}, {i + 1, outer}, {i + 1, inner}}) {
                float turn = static_cast<float>(at) / corners * glm::two_pi<float>();
                QuadVertex v;
                glm::vec2 place = Middle + glm::vec2(std::sin(turn), std::cos(turn)) * shape * radius;
                v.position = glm::vec3(place * 2.0f - 1.0f, 0);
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
    if (vignette->quads.vertices.empty()) vignette->Make();
    Renderer::Draw(vignette->quads, glm::scale(glm::mat4(1), glm::vec3(1, camera->Target ? -1 : 1, 1)));
}

REGISTER_COMPONENT(Vignette)

}  // namespace engine
