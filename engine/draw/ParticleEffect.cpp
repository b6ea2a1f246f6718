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

constexpr std::size_t maxParticles = 2000;
std::vector<ParticleEffect*> effects;  // all enabled effects

// Interpolates between evenly spaced values. `fraction` is the position in the list, from 0 to 1.
template <class T>
T Interpolate(const std::vector<T>& values, float fraction) {
    if (values.size() == 1) return values[0];
    float position = std::clamp(fraction, 0.0f, 1.0f) * static_cast<float>(values.size() - 1);
    std::size_t i = std::min(static_cast<std::size_t>(position), values.size() - 2);
    float weight = position - static_cast<float>(i);
    return T(values[i] * (1 - weight) + values[i + 1] * weight);
}

std::uint8_t ToByte(float value) {
    return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
}

// Returns the texture's index in the last batch. Adds the texture if the batch doesn't contain it, and starts
// a new batch if the last one is full.
std::uint8_t TextureIndexOf(const TextureRef& texture, QuadBuffer& quads) {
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

template <class Function>
void ParticleEffect::ForAll(Function function) {
    function(*this);
    for (const auto& child : Object()->Children())
        for (const auto& effect : child->GetAllInChildren<ParticleEffect>(true)) function(*effect);
}

void ParticleEffect::Play() {
    ForAll([](ParticleEffect& e) {
        if (e.state != State::Paused && !e.isEmitting) {
            e.time = e.pendingParticles = 0;
            e.isEmitting = true;
        }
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
            e.time = e.pendingParticles = 0;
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
    if (PlaysAtStart && state == State::Stopped) {
        time = pendingParticles = 0;
        isEmitting = true;
        state = State::Playing;
    }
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
        float remaining = length - time;
        if (seconds < remaining) {
            Emit(time, time + seconds, 0);
            time += seconds;
            break;
        }
        seconds -= remaining;
        Emit(time, length, seconds);
        time = 0;
        isEmitting = Loops;
    }
    if (!isEmitting && particles.empty()) state = State::Stopped;
}

// Emits the particles that were due between the times `from` and `to`, where `to` was `extraAge` seconds ago.
void ParticleEffect::Emit(float from, float to, float extraAge) {
    for (glm::vec2 burst : Bursts)
        if (burst.x >= from && burst.x < to)
            for (int i = 0; i < static_cast<int>(burst.y); ++i) Spawn(to - burst.x + extraAge);
    pendingParticles += Rate * (to - from);
    for (; pendingParticles >= 1; --pendingParticles) Spawn((pendingParticles - 1) / Rate + extraAge);
}

float ParticleEffect::RandomIn(glm::vec2 range) {
    return range.x + (range.y - range.x) * std::uniform_real_distribution<float>(0, 1)(random);
}

void ParticleEffect::Spawn(float age) {
    Particle p{};
    p.life = RandomIn(Life);
    if (age >= p.life || particles.size() >= maxParticles) return;
    p.age = age;
    float angle = glm::radians(RandomIn({0, 360}));
    glm::vec3 radial(std::cos(angle), std::sin(angle), 0), position(0), direction(0, 1, 0);
    switch (Shape) {
        case EmitterShape::Point:
            direction = radial;
            break;
        case EmitterShape::Circle:
            position = radial * Area.x;
            direction = radial;
            break;
        case EmitterShape::Sphere: {
            float height = RandomIn({-1, 1});
            direction = radial * std::sqrt(1 - height * height) + glm::vec3(0, 0, height);
            position = direction * Area.x;
            break;
        }
        case EmitterShape::Cone: {
            float radiusFraction = std::sqrt(RandomIn({0, 1})), tilt = glm::radians(Angle) * radiusFraction;
            glm::vec3 side(radial.x, 0, radial.y);
            position = side * (Area.x * radiusFraction);
            direction = side * std::sin(tilt) + glm::vec3(0, std::cos(tilt), 0);
            break;
        }
        case EmitterShape::Box: {
            float z = RandomIn({0, 1}), y = RandomIn({0, 1}), x = RandomIn({0, 1});
            position = Area * (glm::vec3(x, y, z) - 0.5f);
            break;
        }
    }
    p.start = position;
    p.velocity = direction * RandomIn(Speed);
    p.acceleration = Acceleration;
    if (!FollowsObject) {
        const glm::mat4& toWorld = transform().WorldMatrix();
        p.start = toWorld * glm::vec4(position, 1);
        p.velocity = toWorld * glm::vec4(p.velocity, 0);
        p.acceleration = toWorld * glm::vec4(p.acceleration, 0);
    }
    p.size = RandomIn(Size);
    p.rotation = RandomIn(Rotation);
    p.spin = RandomIn(Spin);
    particles.push_back(p);
}

void ParticleEffect::Add(QuadBuffer& quads, const engine::Camera& camera) const {
    std::uint8_t texture = TextureIndexOf(Sprite ? Sprite->texture : nullptr, quads);
    glm::vec2 uvMin(0), uvSize(1);
    glm::vec2 relativeSize(1);  // width and height of the quad, as multiples of the particle's size
    if (Sprite) {
        glm::vec2 textureSize(Sprite->texture->width, Sprite->texture->height);
        uvMin = Sprite->position / textureSize;
        uvSize = Sprite->size / textureSize;
        relativeSize.x = Sprite->size.x / Sprite->size.y;
    }
    glm::quat orientation =
        Faces == Direction::Camera ? camera.transform().Rotation() : transform().Rotation();
    float scale = transform().WorldScale().y;
    for (const Particle& p : particles) {
        float progress = p.age / p.life;
        glm::vec3 center = p.start + p.velocity * p.age + p.acceleration * (p.age * p.age / 2);
        if (FollowsObject) center = transform().ToWorld(center);
        float size = p.size * scale * (Sizes.empty() ? 1 : Interpolate(Sizes, progress));
        engine::Color color = Color;
        if (!Colors.empty()) color = engine::Color(color * Interpolate(Colors, progress));
        float angle = glm::radians(p.rotation + p.spin * p.age);
        glm::vec2 right(std::cos(angle), std::sin(angle)), up(-right.y, right.x);
        for (glm::vec2 corner : {glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1), glm::vec2(1, 0)}) {
            glm::vec2 offset = (corner - 0.5f) * relativeSize * size;
            QuadVertex v;
            v.position = center + orientation * glm::vec3(right * offset.x + up * offset.y, 0);
            v.uv = uvMin + uvSize * glm::vec2(corner.x, 1 - corner.y);
            for (int i = 0; i < 4; ++i) v.color[i] = ToByte(color[i]);
            v.texture = texture;
            v.isAdditive = Additive;
            quads.vertices.push_back(v);
        }
    }
    quads.batches.back().quadCount =
        static_cast<int>(quads.vertices.size() / 4) - quads.batches.back().firstQuad;
}

// Draws all effects together, sorted from back to front.
void ParticleEffect::PaintAll(const engine::Camera* camera) {
    static std::vector<std::pair<float, ParticleEffect*>> visible;
    static QuadBuffer quads;
    if (!camera) return;
    visible.clear();
    glm::vec3 eye = camera->transform().Position(), forward = camera->transform().Forward();
    for (ParticleEffect* effect : effects)
        if (!effect->particles.empty() && camera->Layers >> effect->Object()->layer & 1)
            visible.emplace_back(glm::dot(effect->transform().Position() - eye, forward), effect);
    if (visible.empty()) return;
    std::stable_sort(visible.begin(), visible.end(),
                     [](const auto& a, const auto& b) { return a.first > b.first; });
    quads.vertices.clear();
    quads.batches.clear();
    quads.isDepthTested = true;
    for (auto& [distance, effect] : visible) effect->Add(quads, *camera);
    ++quads.version;
    Renderer::Draw(quads, Renderer::ViewProjection(*camera));
}

REGISTER_COMPONENT(ParticleEffect)

}  // namespace engine
