#include "engine/draw/Ribbon.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {
namespace {
std::vector<Ribbon*> ribbons;  // all enabled ribbons
}

void Ribbon::OnEnabled() { ribbons.push_back(this); }

void Ribbon::OnDisabled() {
    std::erase(ribbons, this);
    points.clear();
}

void Ribbon::OnLateFrame() {
    if (Time::Delta() > 0 || points.empty()) points.push_front({transform().Position(), Time::Now()});

    // The first expired point is kept, because the trail fades out towards it.
    auto hasTwoExpiredPoints = [this] {
        return points.size() > 2 && points[points.size() - 2].time < Time::Now() - Seconds;
    };
    while (hasTwoExpiredPoints()) points.pop_back();
}

float Ribbon::RemainingLife(const Point& point) const {
    return std::clamp(1 - static_cast<float>((Time::Now() - point.time) / Seconds), 0.0f, 1.0f);
}

// Adds a quad between each pair of consecutive points of the trail. The quads are rotated to face the camera.
void Ribbon::AddQuads(QuadBuffer& quads, glm::vec3 eye) const {
    glm::vec3 previousSide(0);  // vector from the middle of the trail to its edge, at the previous point
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const glm::vec3 a = points[i].position, b = points[i + 1].position;
        const glm::vec3 across = glm::cross(b - a, eye - a);
        const float lifeA = RemainingLife(points[i]), lifeB = RemainingLife(points[i + 1]);
        if (glm::length(across) < 1e-5f || lifeA <= 0) continue;

        const glm::vec3 side = glm::normalize(across) * (Width / 2);
        if (i == 0) previousSide = side;
        const auto shadeCount = static_cast<float>(Shades);
        const float opacity = std::ceil((lifeA + lifeB) / 2 * shadeCount) / shadeCount;

        QuadVertex v;
        v.SetColor(engine::Color(Color.r, Color.g, Color.b, Color.a * opacity));
        for (glm::vec3 corner :
             {a + previousSide * lifeA, a - previousSide * lifeA, b - side * lifeB, b + side * lifeB}) {
            v.position = corner;
            quads.vertices.push_back(v);
        }
        previousSide = side;
    }
}

void Ribbon::PaintAll(const engine::Camera* camera) {
    static QuadBuffer quads;
    if (!camera || ribbons.empty()) return;

    quads.vertices.clear();
    for (const Ribbon* ribbon : ribbons)
        if (camera->ShowsLayerOf(*ribbon->Object())) ribbon->AddQuads(quads, camera->transform().Position());
    if (quads.vertices.empty()) return;

    quads.FinishAsSingleBatch();
    quads.isDepthTested = true;
    Renderer::Draw(quads, Renderer::ViewProjection(*camera));
}

REGISTER_COMPONENT(Ribbon)

}  // namespace engine
