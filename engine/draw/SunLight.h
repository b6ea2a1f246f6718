#pragma once
#include "engine/core/Color.h"
#include "engine/core/Component.h"

namespace engine {

// Directional light along its object's forward axis. If several lights are enabled, only the most recently
// enabled one is used.
class SunLight : public Component {
public:
    engine::Color Color;
    float Intensity = 1;
    // Colour of the planar shadows on the ground. A fully transparent colour disables the shadows.
    engine::Color Shadow{0, 0, 0, 0};
    // Horizontal length of the shadows, relative to the one that follows from the direction of the light. 0
    // puts them vertically below the objects.
    float ShadowLength = 1;
    float Ground = 0.02f;  // height of the plane that receives the shadows, in world units

    static Ptr<SunLight> Current();

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(SunLight, (Component), (Color, Intensity, Shadow, ShadowLength, Ground), (), ())
};

}  // namespace engine
