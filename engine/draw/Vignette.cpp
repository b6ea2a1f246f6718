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
    constexpr float beyondView = 4;
    const auto steps = static_cast<float>(Steps);
    auto innerRadius = [&](int step) {
        return step > Steps ? beyondView : ((static_cast<float>(step) - 0.5f) / steps + threshold) / slope;
    };

    quads.vertices.clear();
    for (int step = 1; step <= Steps; ++step) {
        const float opacity = Color.a * static_cast<float>(step) / steps;
        AddRing(innerRadius(step), innerRadius(step + 1), opacity);
    }
    quads.FinishAsSingleBatch();
}

void Vignette::AddRing(float innerRadius, float outerRadius, float opacity) {
    auto addVertex = [&](int segment, float radius) {
        const float angle = static_cast<float>(segment) / segments * glm::two_pi<float>();
        const glm::vec2 position = Middle + glm::vec2(std::sin(angle), std::cos(angle)) * unitRadius * radius;
        QuadVertex v;
        v.position = glm::vec3(position * 2.0f - 1.0f, 0);
        v.SetColor(engine::Color(Color.r, Color.g, Color.b, opacity));
        quads.vertices.push_back(v);
    };

    for (int segment = 0; segment < segments; ++segment) {
        addVertex(segment, innerRadius);
        addVertex(segment, outerRadius);
        addVertex(segment + 1, outerRadius);
        addVertex(segment + 1, innerRadius);
    }
}

void Vignette::PaintAll(const engine::Camera* camera) {
    Ptr<Vignette> vignette = camera ? camera->Get<Vignette>() : nullptr;
    if (!vignette || !vignette->IsActiveAndEnabled()) return;
    if (vignette->quads.vertices.empty()) vignette->Build();
    // Render textures are drawn upside down (see Renderer::ViewProjection).
    const float direction = camera->Target ? -1 : 1;
    Renderer::Draw(vignette->quads, glm::scale(glm::mat4(1), glm::vec3(1, direction, 1)));
}

REGISTER_COMPONENT(Vignette)

}  // namespace engine
