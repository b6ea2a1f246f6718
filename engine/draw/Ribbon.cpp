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
    while (points.size() > 2 && points[points.size() - 2].time < Time::Now() - Seconds) points.pop_back();
}

// Adds a quad between each pair of consecutive points of the trail. The quads are rotated to face the camera.
void Ribbon::Add(QuadBuffer& quads, glm::vec3 eye) const {
    glm::vec3 lastSide(0);
    auto remaining = [&](const Point& p) {
        return std::clamp(1 - static_cast<float>((Time::Now() - p.time) / Seconds), 0.0f, 1.0f);
    };
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        glm::vec3 a = points[i].position, b = points[i + 1].position, side = glm::cross(b - a, eye - a);
        float remainingA = remaining(points[i]), remainingB = remaining(points[i + 1]);
        if (glm::length(side) < 1e-5f || remainingA <= 0) continue;
        side = glm::normalize(side) * (Width / 2);
        if (i == 0) lastSide = side;
        float shade = std::ceil((remainingA + remainingB) / 2 * static_cast<float>(Shades)) /
                      static_cast<float>(Shades);
        for (glm::vec3 corner : {a + lastSide * remainingA, a - lastSide * remainingA, b - side * remainingB,
                                 b + side * remainingB}) {
            QuadVertex v;
            v.position = corner;
            for (int c = 0; c < 3; ++c) v.color[c] = static_cast<std::uint8_t>(std::lround(Color[c] * 255));
            v.color[3] = static_cast<std::uint8_t>(std::lround(Color.a * shade * 255));
            quads.vertices.push_back(v);
        }
        lastSide = side;
    }
}

void Ribbon::PaintAll(const engine::Camera* camera) {
    static QuadBuffer quads;
    if (!camera || ribbons.empty()) return;
    quads.vertices.clear();
    for (const Ribbon* ribbon : ribbons)
        if (camera->Layers >> ribbon->Object()->layer & 1) ribbon->Add(quads, camera->transform().Position());
    if (quads.vertices.empty()) return;
    quads.batches = {{{}, 0, static_cast<int>(quads.vertices.size() / 4)}};
    quads.isDepthTested = true;
    ++quads.version;
    Renderer::Draw(quads, Renderer::ViewProjection(*camera));
}

REGISTER_COMPONENT(Ribbon)

}  // namespace engine
