/*
 * Simulates sprite particles and paints them as quads. Each frame OnFrame passes the elapsed time
 * to Step, which ages and removes particles, then walks through the emission loop; Emit finds the
 * particles that fell due, and Spawn creates each with the age it has already reached. A particle
 * stores only its launch values, from which AddQuads computes its current place. PaintAll reads
 * the list that OnEnabled and OnDisabled maintain. Playback state and isEmitting are separate, so
 * an effect that no longer emits keeps playing until its last particle expires.
 */
#include "engine/draw/ParticleEffect.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {
namespace {

// Limit per effect, not for all effects together; Spawn drops whatever exceeds it.
constexpr std::size_t maxParticles = 2000;
constexpr float minDepthScale = 0.1f;  // keeps particles from being moved behind the camera
std::vector<ParticleEffect*> effects;  // all enabled effects

// Interpolates between evenly spaced values. `fraction` is the position in the list, from 0 to 1. Returns
// `defaultValue` if the list is empty.
template <class T>
T Interpolate(const std::vector<T>& values, float fraction, T defaultValue) {
    if (values.empty()) return defaultValue;
    if (values.size() == 1) return values[0];
    float position = std::clamp(fraction, 0.0f, 1.0f) * static_cast<float>(values.size() - 1);
    // Stopping at the second to last value keeps i + 1 valid when the fraction is 1. With three
    // values, a fraction of 0.75 gives position 1.5, so i is 1 and the weight 0.5.
    std::size_t i = std::min(static_cast<std::size_t>(position), values.size() - 2);
    float weight = position - static_cast<float>(i);
    return T(values[i] * (1 - weight) + values[i + 1] * weight);
}

// Returns the texture's index in the last batch. Adds the texture if necessary. Starts a new batch if the
// last one is full.
std::uint8_t FindOrAddTexture(const TextureRef& texture, QuadBuffer& quads) {
    if (quads.batches.empty()) quads.batches.emplace_back();
    if (!texture) return QuadVertex::none;

    const auto& lastTextures = quads.batches.back().textures;
    const auto found = std::find(lastTextures.begin(), lastTextures.end(), texture);
    if (found != lastTextures.end()) return static_cast<std::uint8_t>(found - lastTextures.begin());

    if (lastTextures.size() == QuadBuffer::maxTextures)
        quads.batches.push_back({.firstQuad = quads.QuadCount()});
    // Fetched again because push_back may have moved the batches, which would leave lastTextures
    // dangling.
    auto& textures = quads.batches.back().textures;
    textures.push_back(texture);
    return static_cast<std::uint8_t>(textures.size() - 1);
}

// The region of a texture that contains a sprite. Without a sprite, the quad is a plain square.
struct SpriteRegion {
    glm::vec2 uvMin{0}, uvSize{1};
    float aspectRatio = 1;  // width divided by height

    // A 64 by 32 sprite at (64, 0) in a 128 by 128 texture gives uvMin (0.5, 0), uvSize (0.5,
    // 0.25) and aspect ratio 2.
    explicit SpriteRegion(const SpriteRef& sprite) {
        if (!sprite) return;
        const glm::vec2 textureSize(sprite->texture->width, sprite->texture->height);
        uvMin = sprite->position / textureSize;
        uvSize = sprite->size / textureSize;
        aspectRatio = sprite->size.x / sprite->size.y;
    }
};

}  // namespace

template <class Function>
void ParticleEffect::ForEachInHierarchy(Function function) {
    function(*this);
    for (const auto& child : Object()->Children())
        for (const auto& effect : child->GetAllInChildren<ParticleEffect>(/*includeInactive=*/true))
            function(*effect);
}

void ParticleEffect::StartEmitting() {
    loopTime = 0;
    pendingParticles = 0;
    isEmitting = true;
}

void ParticleEffect::Play() {
    ForEachInHierarchy([](ParticleEffect& e) {
        // A paused effect keeps its loop time and pending particles. One that has stopped emitting
        // starts a new loop, while its remaining particles live on.
        if (e.state != State::Paused && !e.isEmitting) e.StartEmitting();
        e.state = State::Playing;
    });
}

void ParticleEffect::Pause() {
    ForEachInHierarchy([](ParticleEffect& e) {
        if (e.state == State::Playing) e.state = State::Paused;
    });
}

void ParticleEffect::Stop() {
    ForEachInHierarchy([](ParticleEffect& e) {
        e.isEmitting = false;
        // Even a paused effect goes back to Playing here, since OnFrame only steps playing effects
        // and the remaining particles would otherwise never expire.
        e.state = e.particles.empty() ? State::Stopped : State::Playing;
    });
}

void ParticleEffect::Clear() {
    ForEachInHierarchy([](ParticleEffect& e) { e.particles.clear(); });
}

// Covers the whole time in one Step, whatever the state was before. This works for long times
// because Step runs through several loops and Spawn discards particles that would have expired by
// now.
void ParticleEffect::Advance(float seconds, bool restart) {
    ForEachInHierarchy([&](ParticleEffect& e) {
        if (restart) {
            e.particles.clear();
            e.StartEmitting();
        }
        e.Step(seconds);
        e.state = e.IsAliveItself() ? State::Paused : State::Stopped;
    });
}

bool ParticleEffect::IsAlive() const {
    if (IsAliveItself()) return true;
    for (const auto& child : Object()->Children())
        for (const auto& effect : child->GetAllInChildren<ParticleEffect>(/*includeInactive=*/true))
            if (effect->IsAliveItself()) return true;
    return false;
}

void ParticleEffect::OnEnabled() {
    effects.push_back(this);
    // An effect that was played or advanced before being enabled keeps its progress. OnDisabled
    // resets the state to Stopped, so enabling the object again starts the effect afresh.
    if (!PlaysAtStart || state != State::Stopped) return;
    StartEmitting();
    state = State::Playing;
}

void ParticleEffect::OnDisabled() {
    // PaintAll follows these raw pointers, so a disabled effect must not stay in the list.
    std::erase(effects, this);
    particles.clear();
    isEmitting = false;
    state = State::Stopped;
}

void ParticleEffect::OnFrame() {
    if (state == State::Playing) Step(Time::Delta());
}

void ParticleEffect::Step(float seconds) {
    // Existing particles must age before new ones are emitted: Spawn already gives new ones their
    // full age, and they would otherwise age twice.
    for (Particle& p : particles) p.age += seconds;
    std::erase_if(particles, [](const Particle& p) { return p.age >= p.life; });

    // A single step may extend over several loops.
    const float loopLength = std::max(Duration, 0.02f);
    // For example, with a Duration of 1, a loopTime of 0.75 and a step of 0.5, the first pass
    // emits from 0.75 to 1 with 0.25 seconds left over. If the effect loops, the second pass emits
    // from 0 to 0.25. The minimum loop length makes each full loop use up time; with a length of
    // 0, a looping effect would never leave this loop.
    float secondsLeft = seconds;
    while (isEmitting) {
        const float untilLoopEnd = loopLength - loopTime;
        if (secondsLeft < untilLoopEnd) {
            Emit(loopTime, loopTime + secondsLeft, 0);
            loopTime += secondsLeft;
            break;
        }
        secondsLeft -= untilLoopEnd;
        Emit(loopTime, loopLength, secondsLeft);
        loopTime = 0;
        isEmitting = Loops;
    }
    if (!IsAliveItself()) state = State::Stopped;
}

// Emits the particles that were due between two times in the current loop. `secondsSinceEnd` is how long ago
// `endTime` was.
void ParticleEffect::Emit(float startTime, float endTime, float secondsSinceEnd) {
    for (glm::vec2 burst : Bursts) {
        const float burstTime = burst.x;
        const int particleCount = static_cast<int>(burst.y);
        // The start is included and the end is not, so a burst on the border between two steps
        // fires once.
        if (burstTime < startTime || burstTime >= endTime) continue;
        for (int i = 0; i < particleCount; ++i) Spawn(endTime - burstTime + secondsSinceEnd);
    }

    // At a Rate of 10, a span of 0.25 seconds adds 2.5 particles. From an empty remainder, two are
    // spawned with ages 0.15 and 0.05 plus secondsSinceEnd, and 0.5 is carried over. With a Rate
    // of 0 the remainder stays below 1, so the division is never reached.
    pendingParticles += Rate * (endTime - startTime);
    while (pendingParticles >= 1) {
        --pendingParticles;
        Spawn(pendingParticles / Rate + secondsSinceEnd);
    }
}

float ParticleEffect::RandomIn(glm::vec2 range) {
    return range.x + (range.y - range.x) * std::uniform_real_distribution<float>(0, 1)(random);
}

void ParticleEffect::Spawn(float age) {
    Particle p{};
    p.life = RandomIn(Life);
    // Stored particles therefore have a life greater than their age, which keeps the division by
    // life in AddQuads valid.
    if (age >= p.life || particles.size() >= maxParticles) return;
    p.age = age;

    const Launch launch = RandomLaunch();
    p.start = launch.position;
    p.velocity = launch.direction * RandomIn(Speed);
    p.acceleration = Acceleration;
    // Here the launch values are fixed in world space, so later movement of the object doesn't
    // affect them. The w of 1 applies the object's translation to the position; the 0 leaves it
    // out for velocity and acceleration. AddQuads reads the same flag, so it must not change while
    // particles are alive.
    if (!FollowsObject) {
        const glm::mat4& toWorld = transform().WorldMatrix();
        p.start = toWorld * glm::vec4(p.start, 1);
        p.velocity = toWorld * glm::vec4(p.velocity, 0);
        p.acceleration = toWorld * glm::vec4(p.acceleration, 0);
    }

    p.size = RandomIn(Size);
    p.rotation = RandomIn(Rotation);
    p.spin = RandomIn(Spin);
    particles.push_back(p);
}

ParticleEffect::Launch ParticleEffect::RandomLaunch() {
    const float angle = glm::radians(RandomIn({0, 360}));
    const glm::vec3 radial(std::cos(angle), std::sin(angle), 0);
    switch (Shape) {
        case EmitterShape::Point:
            return {glm::vec3(0), radial};
        case EmitterShape::Circle:
            return {radial * Area.x, radial};
        case EmitterShape::Sphere: {
            // A uniform height spreads the directions evenly over the sphere. The square root
            // keeps their length at 1: a height of 0.6 leaves 0.8 for the radial part.
            const float height = RandomIn({-1, 1});
            const glm::vec3 direction = radial * std::sqrt(1 - height * height) + glm::vec3(0, 0, height);
            return {direction * Area.x, direction};
        }
        case EmitterShape::Cone: {
            // The square root distributes the particles evenly over the disc.
            const float radiusFraction = std::sqrt(RandomIn({0, 1}));
            // The tilt grows with the distance from the axis: at an Angle of 25, a particle
            // starting at half the radius leans outwards by 12.5 degrees.
            const float tilt = glm::radians(Angle) * radiusFraction;
            const glm::vec3 side(radial.x, 0, radial.y);
            return {side * (Area.x * radiusFraction),
                    side * std::sin(tilt) + glm::vec3(0, std::cos(tilt), 0)};
        }
        case EmitterShape::Box: {
            // Separate initialisers fix the order of the random draws, which would be unspecified
            // among the arguments of one call.
            const float z = RandomIn({0, 1}), y = RandomIn({0, 1}), x = RandomIn({0, 1});
            return {Area * (glm::vec3(x, y, z) - 0.5f), glm::vec3(0, 1, 0)};
        }
    }
    return {glm::vec3(0), glm::vec3(0, 1, 0)};
}

// Adds a quad for each particle.
void ParticleEffect::AddQuads(QuadBuffer& quads, const engine::Camera& camera) const {
    // Must come before any vertex is added, because a new batch takes the current quad count as
    // its first quad. It also ensures that a batch exists.
    const std::uint8_t texture = FindOrAddTexture(Sprite ? Sprite->texture : nullptr, quads);
    const SpriteRegion region(Sprite);
    const glm::quat orientation =
        Faces == Direction::Camera ? camera.transform().Rotation() : transform().Rotation();
    const float scale = transform().WorldScale().y;
    const glm::vec3 eye = camera.transform().Position();

    for (const Particle& p : particles) {
        // Computed directly from the age, so the path doesn't depend on the length of the steps.
        glm::vec3 center = p.start + p.velocity * p.age + p.acceleration * (p.age * p.age / 2);
        if (FollowsObject) center = transform().ToWorld(center);
        const float angle = glm::radians(p.rotation + p.spin * p.age);
        const glm::vec2 right(std::cos(angle), std::sin(angle)), up(-right.y, right.x);
        const float lifeFraction = p.age / p.life;
        const float size = p.size * scale * Interpolate(Sizes, lifeFraction, 1.0f);
        const float distance = std::max(glm::length(center - eye), 0.01f);
        // At distance 10, a DepthOffset of 2 gives 1.2, which moves the centre to distance 12. An
        // offset of -9.5 would give 0.05 and is limited to 0.1.
        const float depthScale = std::max(1 + DepthOffset / distance, minDepthScale);

        QuadVertex v;
        v.SetColor(engine::Color(Color * Interpolate(Colors, lifeFraction, engine::Color())));
        v.texture = texture;
        v.isAdditive = Additive;
        for (glm::vec2 corner : quadCorners) {
            const glm::vec2 offset = (corner - 0.5f) * glm::vec2(region.aspectRatio, 1) * size;
            v.position = center + orientation * glm::vec3(right * offset.x + up * offset.y, 0);
            // Move the corner along the line of sight, so the sprite looks the same.
            if (DepthOffset != 0) v.position = eye + (v.position - eye) * depthScale;
            // Flips the vertical axis: the corners with y 0 get the largest v of the region.
            v.uv = region.uvMin + region.uvSize * glm::vec2(corner.x, 1 - corner.y);
            quads.vertices.push_back(v);
        }
    }
    QuadBuffer::Batch& batch = quads.batches.back();
    // Counted from the batch's first quad, so quads that earlier effects added to the same batch
    // stay included.
    batch.quadCount = quads.QuadCount() - batch.firstQuad;
}

// Draws all effects together, sorted from back to front.
void ParticleEffect::PaintAll(const engine::Camera* camera) {
    struct VisibleEffect {
        const ParticleEffect* effect;
        float distance;
    };
    static std::vector<VisibleEffect> visibleEffects;
    static QuadBuffer quads;
    if (!camera) return;

    visibleEffects.clear();
    const glm::vec3 eye = camera->transform().Position(), forward = camera->transform().Forward();
    for (const ParticleEffect* effect : effects) {
        if (effect->particles.empty() || !camera->ShowsLayerOf(*effect->Object())) continue;
        // Depth along the view direction, not straight-line distance. DepthOffset is added below
        // so that the order matches the shift made in AddQuads.
        const float distance = glm::dot(effect->transform().Position() - eye, forward);
        visibleEffects.push_back({effect, distance + effect->DepthOffset});
    }
    if (visibleEffects.empty()) return;
    // Being stable, the sort keeps effects of equal depth in the order in which they were enabled,
    // so they don't swap places between frames.
    std::stable_sort(visibleEffects.begin(), visibleEffects.end(),
                     [](const VisibleEffect& a, const VisibleEffect& b) { return a.distance > b.distance; });

    quads.vertices.clear();
    quads.batches.clear();
    quads.isDepthTested = true;
    for (const VisibleEffect& visible : visibleEffects) visible.effect->AddQuads(quads, *camera);
    // The buffer is reused for every call, so without a new version the changed quads would not be
    // uploaded.
    ++quads.version;
    Renderer::Draw(quads, Renderer::ViewProjection(*camera));
}

REGISTER_COMPONENT(ParticleEffect)

}  // namespace engine
