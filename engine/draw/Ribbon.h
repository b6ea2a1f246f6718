#pragma once
#include <deque>

#include "engine/core/Color.h"
#include "engine/core/Component.h"

namespace engine {

class Camera;
struct QuadBuffer;

// A trail behind a moving object. The trail is `Width` wide at the object, and tapers to a point where the
// object was `Seconds` ago.
class Ribbon : public Component {
public:
    engine::Color Color;
    float Width = 0.2f;
    float Seconds = 0.25f;  // lifetime of each point of the trail, in game time
    int Shades = 4;         // number of steps in which the trail fades out

    static void PaintAll(const engine::Camera* camera);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    struct Point {
        glm::vec3 position;
        double time;
    };
    float RemainingLife(const Point& point) const;  // fraction of the point's lifetime, from 1 down to 0
    void AddQuads(QuadBuffer& quads, glm::vec3 eye) const;  // `eye` is the position of the camera

    std::deque<Point> points;  // newest first

    BOOST_DESCRIBE_CLASS(Ribbon, (Component), (Color, Width, Seconds, Shades), (), ())
};

}  // namespace engine
