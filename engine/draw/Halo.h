#pragma once
#include "engine/core/Color.h"
#include "engine/core/Component.h"

namespace engine {

class Camera;

// Glow around a lamp: concentric rings of additive light with a constant size on the screen.
class Halo : public Component {
public:
    engine::Color Color;
    float Radius = 0.44f;  // radius of the glow, as a fraction of the view height
    int Rings = 5;
    // Half the width (x) and depth (z) of a rectangle around the world origin. Only objects inside this
    // rectangle can hide the glow.
    glm::vec2 Area{0};

    static void PaintAll(const engine::Camera* camera);

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Halo, (Component), (Color, Radius, Rings, Area), (), ())
};

}  // namespace engine
