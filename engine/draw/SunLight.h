#pragma once
#include "engine/core/Color.h"
#include "engine/core/Component.h"

namespace engine {

// Light that falls everywhere in the direction in which its object looks. The one switched on last counts.
class SunLight : public Component {
public:
    engine::Color Color;
    float Intensity = 1;
    // What casts shadows lies pressed flat in this colour on the ground, if it has any opacity.
    engine::Color Shadow{0, 0, 0, 0};
    float Ground = 0.02f;  // its height in the world

    static Ptr<SunLight> Current();

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(SunLight, (Component), (Color, Intensity, Shadow, Ground), (), ())
};

}  // namespace engine
