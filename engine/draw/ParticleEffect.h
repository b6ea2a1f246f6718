#pragma once
#include <boost/describe/enum.hpp>
#include <random>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/resources/Texture.h"

namespace engine {

class Camera;
struct QuadBuffer;

// A particle system that emits sprites, for effects such as sparks, smoke and auras. Sizes and speeds are in
// the object's local space, times in seconds. Fields such as Life and Speed contain a minimum and a maximum;
// each particle gets a random value between them.
class ParticleEffect : public Component {
public:
    enum class EmitterShape {
        Point,   // from a point in all directions of the local xy plane
        Circle,  // outwards from the edge of a circle in the xy plane
        Sphere,  // outwards from the surface of a sphere
        Cone,    // upwards from a disc in the xz plane, spreading by up to Angle
        Box,     // upwards from random positions in a box
    };
    // Camera: the sprites always face the camera. Object: the sprites are rotated like the object.
    enum class Direction { Camera, Object };

    SpriteRef Sprite;     // if null, the particles are plain squares
    engine::Color Color;  // base colour of all particles
    // Multipliers for a particle's colour and size at evenly spaced points in its lifetime. Empty: no change.
    std::vector<engine::Color> Colors;
    std::vector<float> Sizes;
    bool Additive = false;

    float Duration = 1;
    bool Loops = false;
    bool PlaysAtStart = true;       // starts whenever the object is activated
    float Rate = 0;                 // particles per second
    std::vector<glm::vec2> Bursts;  // x: time in seconds, y: number of particles emitted at that time
    // Each particle gets random values from these ranges, which extend from x to y.
    glm::vec2 Life{1, 1};  // in seconds
    glm::vec2 Speed{1, 1};
    glm::vec2 Size{1, 1};
    glm::vec2 Rotation{0, 0};   // range of the initial rotation, in degrees
    glm::vec2 Spin{0, 0};       // range of the rotation speed, in degrees per second
    glm::vec3 Acceleration{0};  // in local space
    EmitterShape Shape = EmitterShape::Point;
    glm::vec3 Area{0};  // size of the emitter shape; x is the radius of round shapes
    float Angle = 25;   // cone: maximum angle from the y axis, in degrees
    Direction Faces = Direction::Camera;
    bool FollowsObject = false;  // live particles move with the object
    // Distance in metres by which the particles are moved away from the camera (negative: towards it) without
    // changing their size or position on the screen. Draws them behind or in front of their object.
    float DepthOffset = 0;

    // Play, Pause, Stop, Clear, Advance and IsAlive also apply to the particle effects of all descendants.
    void Play();  // resumes a paused effect, or restarts a finished effect
    void Pause();
    void Stop();   // stops emitting; live particles stay until they expire
    void Clear();  // removes all live particles
    // Fast-forwards the effect by `seconds`, then pauses it. If `restart` is true, starts from the beginning.
    void Advance(float seconds, bool restart);

    bool IsAlive() const;  // true while the effect emits particles or any are left
    bool IsPaused() const { return state == State::Paused; }
    bool IsPlaying() const { return IsAlive() && !IsPaused(); }

    // Draws all enabled effects that are visible to the camera.
    static void PaintAll(const engine::Camera* camera);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    enum class State { Stopped, Playing, Paused };
    struct Particle {
        // In local space if FollowsObject is set, otherwise in world space.
        glm::vec3 start, velocity, acceleration;
        float age, life, size, rotation, spin;
    };

    // Initial position and flight direction of a particle, in local space.
    struct Launch {
        glm::vec3 position, direction;
    };

    // Calls a function for this effect and for the effects of all descendants.
    template <class Function>
    void ForEachInHierarchy(Function function);
    bool IsAliveItself() const { return isEmitting || !particles.empty(); }  // ignores descendants
    void StartEmitting();
    void Step(float seconds);
    void Emit(float startTime, float endTime, float secondsSinceEnd);
    void Spawn(float age);
    Launch RandomLaunch();
    float RandomIn(glm::vec2 range);
    void AddQuads(QuadBuffer& quads, const engine::Camera& camera) const;

    State state = State::Stopped;
    bool isEmitting = false;
    float loopTime = 0;          // seconds since the effect or its current loop started
    float pendingParticles = 0;  // fraction of a particle that is carried over to the next frame
    std::vector<Particle> particles;
    std::minstd_rand random;

    BOOST_DESCRIBE_NESTED_ENUM(EmitterShape, Point, Circle, Sphere, Cone, Box)
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Camera, Object)
    BOOST_DESCRIBE_CLASS(ParticleEffect, (Component),
                         (Sprite, Color, Colors, Sizes, Additive, Duration, Loops, PlaysAtStart, Rate, Bursts,
                          Life, Speed, Size, Rotation, Spin, Acceleration, Shape, Area, Angle, Faces,
                          FollowsObject, DepthOffset),
                         (), ())
};

}  // namespace engine
