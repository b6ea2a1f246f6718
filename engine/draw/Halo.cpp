#include "engine/draw/Halo.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <limits>

#include "engine/core/Register.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {
namespace {

std::vector<Halo*> halos;  // all enabled halos

// Returns the distance at which a ray from the camera (`eye`) leaves the rectangle Halo::Area.
float DistanceToEdge(glm::vec3 eye, glm::vec3 direction, glm::vec2 area) {
    constexpr float minSlope = 1e-4f;  // a ray with a smaller slope is parallel to the edge
    constexpr float minDistance = 0.5f;
    const glm::vec2 start(eye.x, eye.z), slope(direction.x, direction.z);

    float distance = std::numeric_limits<float>::max();
    for (int axis : {0, 1}) {
        if (std::abs(slope[axis]) <= minSlope) continue;
        const float edge = slope[axis] > 0 ? area[axis] : -area[axis];
        distance = std::min(distance, (edge - start[axis]) / slope[axis]);
    }
    return std::max(distance, minDistance);
}

// Adds a disc of light. `right` and `up` are its radii. Each quad covers two segments of the disc.
void AddDisc(QuadBuffer& quads, glm::vec3 center, glm::vec3 right, glm::vec3 up, Color light) {
    constexpr int segments = 48;
    auto addVertex = [&](glm::vec3 position) {
        QuadVertex v;
        v.position = position;
        v.SetColor(Color(light.r, light.g, light.b));
        v.isAdditive = 1;
        quads.vertices.push_back(v);
    };
    auto edge = [&](int segment) {
        const float angle = static_cast<float>(segment) / segments * glm::two_pi<float>();
        return center + right * std::sin(angle) + up * std::cos(angle);
    };

    for (int segment = 0; segment < segments; segment += 2) {
        addVertex(center);
        addVertex(edge(segment));
        addVertex(edge(segment + 1));
        addVertex(edge(segment + 2));
    }
}

// Adds one disc for each ring of a halo. The discs overlap, so their light accumulates towards the centre.
void AddHalo(QuadBuffer& quads, const Halo& halo, const Camera& camera) {
    const glm::vec3 eye = camera.transform().Position(), lamp = halo.transform().Position();
    const glm::vec3 direction = glm::normalize(lamp - eye);
    const float cosine = glm::dot(direction, camera.transform().Forward());
    if (cosine < 0.1f) return;  // the lamp is behind the camera or far outside the view

    const float distance = std::min(DistanceToEdge(eye, direction, halo.Area), glm::distance(eye, lamp));
    const float radius = camera.VisibleHeightAt(distance * cosine) * halo.Radius;
    const auto ringCount = static_cast<float>(halo.Rings);
    for (int ring = halo.Rings; ring > 0; --ring) {
        // The radius of the ring, as a fraction of the radius of the halo.
        const float fraction = static_cast<float>(ring) / ringCount;
        // The brightness increases quadratically towards the centre. Because overlapping discs add up, each
        // disc only contributes the difference in brightness to the next larger disc.
        const float level = 1 - fraction + 1 / ringCount;
        const float outerLevel = level - 1 / ringCount;
        const float brightness = level * level - outerLevel * outerLevel;
        AddDisc(quads, eye + direction * distance, camera.transform().Right() * radius * fraction,
                camera.transform().Up() * radius * fraction, Color(halo.Color * brightness * halo.Color.a));
    }
}

}  // namespace

void Halo::OnEnabled() { halos.push_back(this); }
void Halo::OnDisabled() { std::erase(halos, this); }

void Halo::PaintAll(const engine::Camera* camera) {
    static QuadBuffer quads;
    if (!camera || halos.empty()) return;

    quads.vertices.clear();
    for (const Halo* halo : halos)
        if (camera->ShowsLayerOf(*halo->Object())) AddHalo(quads, *halo, *camera);
    if (quads.vertices.empty()) return;

    quads.FinishAsSingleBatch();
    quads.isDepthTested = true;
    Renderer::Draw(quads, Renderer::ViewProjection(*camera));
}

REGISTER_COMPONENT(Halo)

}  // namespace engine
