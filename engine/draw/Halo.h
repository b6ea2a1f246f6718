#pragma once
#include "engine/core/Color.h"
#include "engine/core/Component.h"

namespace engine {

class Camera;

// The glow about a lamp: rings of added light, as if printed, always as large on the screen. It lies over
// what is far away, but behind all that stands within an area around the middle of the world.
class Halo : public Component {
public:
    engine::Color Color;
    float Radius = 0.44f;  // share of the picture's height
    int Rings = 5;
    glm::vec2 Area{0};  // half its width and length

    static void PaintAll(const engine::Camera* camera);

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Halo, (Component), (Color, Radius, Rings, Area), (), ())
};

}  // namespace engine
