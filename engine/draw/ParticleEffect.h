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

// Small pictures that spring up, fly and fade: sparks of a touch, smoke, auras. Plays when its object
// appears. Sizes and speeds are in units of its object, times in seconds, pairs the least and the greatest
// value.
class ParticleEffect : public Component {
public:
    enum class Source {
        Point,   // all ways in the object's plane (x, y)
        Circle,  // from a circle in that plane, outwards
        Ball,    // from a ball, outwards
        Cone,    // from a circle on the ground, upwards (y), spread by Angle
        Box,     // from anywhere in a box, upwards
    };
    enum class Direction { Camera, Object };

    SpriteRef Picture;                  // a plain square without one
    engine::Color Color;                // that they start with
    std::vector<engine::Color> Colors;  // multiplied in, spread evenly over their life
    std::vector<float> Sizes;           // the same for their size
    bool Shines = false;                // adds light to what is behind

    float Duration = 1;
    bool Loops = false;
    bool PlaysAtStart = true;
    float Rate = 0;                 // particles a second
    std::vector<glm::vec2> Bursts;  // time and number of particles that come at once
    glm::vec2 Life{1, 1};
    glm::vec2 Speed{1, 1};
    glm::vec2 Size{1, 1};
    glm::vec2 Turn{0, 0};  // degrees at the start
    glm::vec2 Spin{0, 0};  // degrees a second
    glm::vec3 Pull{0};     // acceleration in the world, in the object's units
    Source From = Source::Point;
    glm::vec3 Area{0};  // radius, or size of the box
    float Angle = 25;
    Direction Faces = Direction::Camera;
    bool FollowsObject = false;  // what has sprung up moves along with the object

    // All of them include the effects below the object.
    void Play();  // goes on when paused, from the beginning when it had ended
    void Pause();
    void Stop();   // no new particles; those that fly end their lives
    void Clear();  // takes away those that fly
    // Shows the effect this much later, from its beginning if told so, and leaves it paused there.
    void Advance(float seconds, bool restart);

    bool IsAlive() const;  // new particles come, or old ones fly
    bool IsPaused() const { return state == State::Paused; }
    bool IsPlaying() const { return IsAlive() && !IsPaused(); }

    // What all effects that are on show to a camera.
    static void PaintAll(const engine::Camera* camera);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    enum class State { Stopped, Playing, Paused };
    struct Particle {
        glm::vec3 start, speed, pull;
        float age, life, size, turn, spin;
    };

    void Step(float seconds);
    void Emit(float from, float to, float later);
    void Spring(float age);
    void Add(QuadBuffer& quads, const engine::Camera& camera) const;
    float Among(glm::vec2 range);
    template <class Do>
    void ForAll(Do act);

    State state = State::Stopped;
    bool isEmitting = false;
    float time = 0;     // since the beginning, or since the last loop
    float waiting = 0;  // share of the next particle
    std::vector<Particle> particles;
    std::minstd_rand chance;

    BOOST_DESCRIBE_NESTED_ENUM(Source, Point, Circle, Ball, Cone, Box)
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Camera, Object)
    BOOST_DESCRIBE_CLASS(ParticleEffect, (Component),
                         (Picture, Color, Colors, Sizes, Shines, Duration, Loops, PlaysAtStart, Rate, Bursts,
                          Life, Speed, Size, Turn, Spin, Pull, From, Area, Angle, Faces, FollowsObject),
                         (), ())
};

}  // namespace engine
