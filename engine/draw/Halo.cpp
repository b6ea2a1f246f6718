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

constexpr int segments = 48;
std::vector<Halo*> halos;  // all enabled halos

// Returns the distance at which a ray from the camera (`eye`) leaves the rectangle Halo::Area.
float DistanceToEdge(glm::vec3 eye, glm::vec3 direction, glm::vec2 area) {
    float distance = std::numeric_limits<float>::max();
    for (int axis : {0, 1}) {
        float from = axis ? eye.z : eye.x, slope = axis ? direction.z : direction.x;
        if (std::abs(slope) > 1e-4f)
            distance = std::min(distance, ((slope > 0 ? area[axis] : -area[axis]) - from) / slope);
    }
    return std::max(distance, 0.5f);
}

// Adds a disc of light. Each quad covers two segments of the disc. The discs of a halo overlap, so their
// light accumulates towards the centre.
void AddDisc(QuadBuffer& quads, glm::vec3 center, glm::vec3 right, glm::vec3 up, Color light) {
    auto add = [&](glm::vec3 position) {
        QuadVertex v;
        v.position = position;
        for (int i = 0; i < 3; ++i)
            v.color[i] = static_cast<std::uint8_t>(std::lround(std::clamp(light[i], 0.0f, 1.0f) * 255));
        v.isAdditive = 1;
        quads.vertices.push_back(v);
    };
    auto edge = [&](int i) {
        float angle = static_cast<float>(i) / segments * glm::two_pi<float>();
        return center + right * std::sin(angle) + up * std::cos(angle);
    };
    for (int i = 0; i < segments; i += 2) {
        add(center);
        add(edge(i));
        add(edge(i + 1));
        add(edge(i + 2));
    }
}

}  // namespace

void Halo::OnEnabled() { halos.push_back(this); }
void Halo::OnDisabled() { std::erase(halos, this); }

void Halo::PaintAll(const engine::Camera* camera) {
    static QuadBuffer quads;
    if (!camera || halos.empty()) return;
    quads.vertices.clear();
    glm::vec3 eye = camera->transform().Position(), forward = camera->transform().Forward();
    for (const Halo* halo : halos) {
        glm::vec3 direction = halo->transform().Position() - eye;
        float cosine = glm::dot(glm::normalize(direction), forward);
        if (!(camera->Layers >> halo->Object()->layer & 1) || cosine < 0.1f) continue;
        direction = glm::normalize(direction);
        float distance = std::min(DistanceToEdge(eye, direction, halo->Area),
                                  glm::distance(eye, halo->transform().Position()));
        float radius = camera->VisibleHeightAt(distance * cosine) * halo->Radius;
        for (int ring = halo->Rings; ring > 0; --ring) {
            // The radius of the ring, as a fraction of the radius of the halo.
            float fraction = static_cast<float>(ring) / static_cast<float>(halo->Rings);
            // The brightness increases quadratically towards the centre. Overlapping discs add up, so each
            // disc only contributes the difference in brightness to the next larger disc.
            float level = 1 - fraction + 1 / static_cast<float>(halo->Rings);
            float outerLevel = level - 1 / static_cast<float>(halo->Rings);
            AddDisc(quads, eye + direction * distance, camera->transform().Right() * radius * fraction,
                    camera->transform().Up() * radius * fraction,
                    engine::Color(halo->Color * (level * level - outerLevel * outerLevel) * halo->Color.a));
        }
    }
    if (quads.vertices.empty()) return;
    quads.batches = {{{}, 0, static_cast<int>(quads.vertices.size() / 4)}};
    quads.isDepthTested = true;
    ++quads.version;
    Renderer::Draw(quads, Renderer::ViewProjection(*camera));
}

REGISTER_COMPONENT(Halo)

}  // namespace engine
