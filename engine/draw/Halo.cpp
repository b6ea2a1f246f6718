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

constexpr int corners = 48;
std::vector<Halo*> halos;  // that are on

// How far the way from the eye runs before it leaves the area.
float Leaves(glm::vec3 eye, glm::vec3 way, glm::vec2 area) {
    float far = std::numeric_limits<float>::max();
    for (int axis : {0, 1}) {
        float from = axis ? eye.z : eye.x, step = axis ? way.z : way.x;
        if (std::abs(step) > 1e-4f)
            far = std::min(far, ((step > 0 ? area[axis] : -area[axis]) - from) / step);
    }
    return std::max(far, 0.5f);
}

// Discs over one another: the middle gets the light of all. A quad is two slices.
void AddDisc(QuadBuffer& quads, glm::vec3 middle, glm::vec3 right, glm::vec3 up, Color light) {
    auto add = [&](glm::vec3 place) {
        QuadVertex v;
        v.position = place;
        for (int i = 0; i < 3; ++i)
            v.color[i] = static_cast<std::uint8_t>(std::lround(std::clamp(light[i], 0.0f, 1.0f) * 255));
        v.shines = 1;
        quads.vertices.push_back(v);
    };
    auto edge = [&](int i) {
        float turn = static_cast<float>(i) / corners * glm::two_pi<float>();
        return middle + right * std::sin(turn) + up * std::cos(turn);
    };
    for (int i = 0; i < corners; i += 2) add(middle), add(edge(i)), add(edge(i + 1)), add(edge(i + 2));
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
        glm::vec3 way = halo->transform().Position() - eye;
        float ahead = glm::dot(glm::normalize(way), forward);
        if (!(camera->Layers >> halo->Object()->layer & 1) || ahead < 0.1f) continue;
        way = glm::normalize(way);
        float far = std::min(Leaves(eye, way, halo->Area), glm::distance(eye, halo->transform().Position()));
        float radius = camera->HeightAt(far * ahead) * halo->Radius;
        for (int ring = halo->Rings; ring > 0; --ring) {
            float share = static_cast<float>(ring) / static_cast<float>(halo->Rings);  // the outermost is 1
            float inner = 1 - share + 1 / static_cast<float>(halo->Rings);
            float before = inner - 1 / static_cast<float>(halo->Rings);
            AddDisc(quads, eye + way * far, camera->transform().Right() * radius * share,
                    camera->transform().Up() * radius * share,
                    engine::Color(halo->Color * (inner * inner - before * before) * halo->Color.a));
        }
    }
    if (quads.vertices.empty()) return;
    quads.batches = {{{}, 0, static_cast<int>(quads.vertices.size() / 4)}};
    quads.isAmongMeshes = true;
    ++quads.version;
    Renderer::Draw(quads, Renderer::FromWorld(*camera));
}

REGISTER_COMPONENT(Halo)

}  // namespace engine
