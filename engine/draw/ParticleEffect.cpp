#include "engine/draw/ParticleEffect.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {
namespace {

constexpr std::size_t mostParticles = 2000;
std::vector<ParticleEffect*> effects;  // that are on

// The value at a share of the way through a list of evenly spread values.
template <class T>
T Between(const std::vector<T>& values, float share) {
    if (values.size() == 1) return values[0];
    float place = std::clamp(share, 0.0f, 1.0f) * static_cast<float>(values.size() - 1);
    std::size_t i = std::min(static_cast<std::size_t>(place), values.size() - 2);
    float next = place - static_cast<float>(i);
    return T(values[i] * (1 - next) + values[i + 1] * next);
}

std::uint8_t AsByte(float share) {
    return static_cast<std::uint8_t>(std::lround(std::clamp(share, 0.0f, 1.0f) * 255));
}

// The place of the texture among those of the last batch; a new batch begins when that one is full.
std::uint8_t PlaceOf(const TextureRef& texture, QuadBuffer& quads) {
    if (quads.batches.empty()) quads.batches.emplace_back();
    if (!texture) return QuadVertex::none;
    auto* textures = &quads.batches.back().textures;
    auto found = std::find(textures->begin(), textures->end(), texture);
    if (found != textures->end()) return static_cast<std::uint8_t>(found - textures->begin());
    if (textures->size() == QuadBuffer::maxTextures) {
        quads.batches.push_back({{}, static_cast<int>(quads.vertices.size() / 4), 0});
        textures = &quads.batches.back().textures;
    }
    textures->push_back(texture);
    return static_cast<std::uint8_t>(textures->size() - 1);
}

}  // namespace

template <class Do>
void ParticleEffect::ForAll(Do act) {
    act(*this);
    for (const auto& child : Object()->Children())
        for (const auto& effect : child->GetAllInChildren<ParticleEffect>(true)) act(*effect);
}

void ParticleEffect::Play() {
    ForAll([](ParticleEffect& e) {
        if (e.state != State::Paused && !e.isEmitting) e.time = e.waiting = 0, e.isEmitting = true;
        e.state = State::Playing;
    });
}

void ParticleEffect::Pause() {
    ForAll([](ParticleEffect& e) {
        if (e.state == State::Playing) e.state = State::Paused;
    });
}

void ParticleEffect::Stop() {
    ForAll([](ParticleEffect& e) {
        e.isEmitting = false;
        e.state = e.particles.empty() ? State::Stopped : State::Playing;
    });
}

void ParticleEffect::Clear() {
    ForAll([](ParticleEffect& e) { e.particles.clear(); });
}

void ParticleEffect::Advance(float seconds, bool restart) {
    ForAll([&](ParticleEffect& e) {
        if (restart) {
            e.particles.clear();
            e.time = e.waiting = 0;
            e.isEmitting = true;
        }
        e.Step(seconds);
        e.state = e.isEmitting || !e.particles.empty() ? State::Paused : State::Stopped;
    });
}

bool ParticleEffect::IsAlive() const {
    if (isEmitting || !particles.empty()) return true;
    for (const auto& child : Object()->Children())
        for (const auto& effect : child->GetAllInChildren<ParticleEffect>(true))
            if (effect->isEmitting || !effect->particles.empty()) return true;
    return false;
}

void ParticleEffect::OnEnabled() {
    effects.push_back(this);
    if (PlaysAtStart && state == State::Stopped)
        time = waiting = 0, isEmitting = true, state = State::Playing;
}

void ParticleEffect::OnDisabled() {
    std::erase(effects, this);
    particles.clear();
    isEmitting = false;
    state = State::Stopped;
}

void ParticleEffect::OnFrame() {
    if (state == State::Playing) Step(Time::Delta());
}

void ParticleEffect::Step(float seconds) {
    for (Particle& p : particles) p.age += seconds;
    std::erase_if(particles, [](const Particle& p) { return p.age >= p.life; });
    float length = std::max(Duration, 0.02f);
    while (isEmitting) {
        float left = length - time;
        if (seconds < left) {
            Emit(time, time + seconds, 0);
            time += seconds;
            break;
        }
        seconds -= left;
        Emit(time, length, seconds);
        time = 0;
        isEmitting = Loops;
    }
    if (!isEmitting && particles.empty()) state = State::Stopped;
}

// What springs up between two times of the effect, as it is `later` seconds after them.
void ParticleEffect::Emit(float from, float to, float later) {
    for (glm::vec2 burst : Bursts)
        if (burst.x >= from && burst.x < to)
            for (int i = 0; i < static_cast<int>(burst.y); ++i) Spring(to - burst.x + later);
    waiting += Rate * (to - from);
    for (; waiting >= 1; --waiting) Spring((waiting - 1) / Rate + later);
}

float ParticleEffect::Among(glm::vec2 range) {
    return range.x + (range.y - range.x) * std::uniform_real_distribution<float>(0, 1)(chance);
}

void ParticleEffect::Spring(float age) {
    Particle p{};
    p.life = Among(Life);
    if (age >= p.life || particles.size() >= mostParticles) return;
    p.age = age;
    float turn = glm::radians(Among({0, 360}));
    glm::vec3 around(std::cos(turn), std::sin(turn), 0), place(0), way(0, 1, 0);
    switch (From) {
        case Source::Point:
            way = around;
            break;
        case Source::Circle:
            place = around * Area.x;
            way = around;
            break;
        case Source::Ball: {
            float height = Among({-1, 1});
            way = around * std::sqrt(1 - height * height) + glm::vec3(0, 0, height);
            place = way * Area.x;
            break;
        }
        case Source::Cone: {
            float outwards = std::sqrt(Among({0, 1})), lean = glm::radians(Angle) * outwards;
            glm::vec3 side(around.x, 0, around.y);
            place = side * (Area.x * outwards);
            way = side * std::sin(lean) + glm::vec3(0, std::cos(lean), 0);
            break;
        }
        case Source::Box: {
            float z = Among({0, 1}), y = Among({0, 1}), x = Among({0, 1});
            place = Area * (glm::vec3(x, y, z) - 0.5f);
            break;
        }
    }
    p.start = place;
    p.speed = way * Among(Speed);
    p.pull = Pull;
    if (!FollowsObject) {
        const glm::mat4& toWorld = transform().WorldMatrix();
        p.start = toWorld * glm::vec4(place, 1);
        p.speed = toWorld * glm::vec4(p.speed, 0);
        p.pull = toWorld * glm::vec4(p.pull, 0);
    }
    p.size = Among(Size);
    p.turn = Among(Turn);
    p.spin = Among(Spin);
    particles.push_back(p);
}

void ParticleEffect::Add(QuadBuffer& quads, const engine::Camera& camera) const {
    std::uint8_t texture = PlaceOf(Picture ? Picture->texture : nullptr, quads);
    glm::vec2 uvMin(0), uvSize(1), shape(1);  // as high as Size says
    if (Picture) {
        glm::vec2 whole(Picture->texture->width, Picture->texture->height);
        uvMin = Picture->position / whole;
        uvSize = Picture->size / whole;
        shape.x = Picture->size.x / Picture->size.y;
    }
    glm::quat facing = Faces == Direction::Camera ? camera.transform().Rotation() : transform().Rotation();
    float scale = transform().WorldScale().y;
    for (const Particle& p : particles) {
        float share = p.age / p.life;
        glm::vec3 middle = p.start + p.speed * p.age + p.pull * (p.age * p.age / 2);
        if (FollowsObject) middle = transform().ToWorld(middle);
        float size = p.size * scale * (Sizes.empty() ? 1 : Between(Sizes, share));
        engine::Color color = Color;
        if (!Colors.empty()) color = engine::Color(color * Between(Colors, share));
        float turn = glm::radians(p.turn + p.spin * p.age);
        glm::vec2 right(std::cos(turn), std::sin(turn)), up(-right.y, right.x);
        for (glm::vec2 corner : {glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1), glm::vec2(1, 0)}) {
            glm::vec2 offset = (corner - 0.5f) * shape * size;
            QuadVertex v;
            v.position = middle + facing * glm::vec3(right * offset.x + up * offset.y, 0);
            v.uv = uvMin + uvSize * glm::vec2(corner.x, 1 - corner.y);
            for (int i = 0; i < 4; ++i) v.color[i] = AsByte(color[i]);
            v.texture = texture;
            v.shines = Shines;
            quads.vertices.push_back(v);
        }
    }
    quads.batches.back().quadCount =
        static_cast<int>(quads.vertices.size() / 4) - quads.batches.back().firstQuad;
}

// Far ones first, all in one go.
void ParticleEffect::PaintAll(const engine::Camera* camera) {
    static std::vector<std::pair<float, ParticleEffect*>> seen;
    static QuadBuffer quads;
    if (!camera) return;
    seen.clear();
    glm::vec3 eye = camera->transform().Position(), forward = camera->transform().Forward();
    for (ParticleEffect* effect : effects)
        if (!effect->particles.empty() && camera->Layers >> effect->Object()->layer & 1)
            seen.emplace_back(glm::dot(effect->transform().Position() - eye, forward), effect);
    if (seen.empty()) return;
    std::stable_sort(seen.begin(), seen.end(),
                     [](const auto& a, const auto& b) { return a.first > b.first; });
    quads.vertices.clear();
    quads.batches.clear();
    quads.isAmongMeshes = true;
    for (auto& [distance, effect] : seen) effect->Add(quads, *camera);
    ++quads.version;
    Renderer::Draw(quads, Renderer::FromWorld(*camera));
}

REGISTER_COMPONENT(ParticleEffect)

}  // namespace engine
