#include "engine/draw/Vignette.h"

#include <cmath>
#include <glm/gtc/constants.hpp>

#include "engine/core/Register.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {
namespace {

constexpr int segments = 48;
// One unit of distance from Middle, as a fraction of the view's width (x) and height (y).
constexpr glm::vec2 unitRadius(1 / 1.1f, 1);

// Returns the distance from Middle with this opacity, as a fraction of Color.a.
float DistanceWithOpacity(float opacity) {
    constexpr float slope = 1.25f, threshold = 0.3f;  // opacity = slope * distance - threshold
    return (opacity + threshold) / slope;
}

}  // namespace

// Creates concentric rings that get darker outwards. Their opacities are rounded to multiples of
// Color.a / Steps. The last ring extends beyond the view.
void Vignette::Build() {
    constexpr float beyondView = 4;
    const auto ringCount = static_cast<float>(Steps);
    // Returns the radius at which the rounded opacity increases to that of the given ring.
    auto edgeRadius = [&](int ring) {
        return ring > Steps ? beyondView : DistanceWithOpacity((static_cast<float>(ring) - 0.5f) / ringCount);
    };

    quads.vertices.clear();
    for (int ring = 1; ring <= Steps; ++ring) {
        const float opacity = Color.a * static_cast<float>(ring) / ringCount;
        AddRing(edgeRadius(ring), edgeRadius(ring + 1), opacity);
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
    Renderer::Draw(vignette->quads, Renderer::ViewportToClip(*camera));
}

REGISTER_COMPONENT(Vignette)

}  // namespace engine
