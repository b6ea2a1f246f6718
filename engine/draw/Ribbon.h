#pragma once
#include <deque>

#include "engine/core/Color.h"
#include "engine/core/Component.h"

namespace engine {

class Camera;
struct QuadBuffer;

// The trail behind something that moves: as wide as told where the thing is, running out into a point where
// it was some time ago. It gets fainter in steps.
class Ribbon : public Component {
public:
    engine::Color Color;
    float Width = 0.2f;
    float Seconds = 0.25f;  // of game time that it reaches back
    int Shades = 4;

    static void PaintAll(const engine::Camera* camera);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    struct Point {
        glm::vec3 place;
        double time;
    };
    void Add(QuadBuffer& quads, glm::vec3 eye) const;

    std::deque<Point> points;  // the newest first

    BOOST_DESCRIBE_CLASS(Ribbon, (Component), (Color, Width, Seconds, Shades), (), ())
};

}  // namespace engine
