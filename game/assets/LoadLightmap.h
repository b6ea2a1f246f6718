#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "engine/draw/Surroundings.h"

namespace game {

// The light and air of a stadium, for as long as it is there.
class LoadLightmap : public engine::Component {
public:
    std::vector<engine::TextureRef> LightTextures;
    bool FogEnable = true;
    engine::Color FogColor;
    engine::Surroundings::FogKind FogModeType = engine::Surroundings::FogKind::Linear;
    float FogDensity = 0;
    float FogStartDistance = 0, FogEndDistance = 0;
    engine::Color AmbientColor;
    float AmbientIntensity = 1;

    void SetFog();  // takes today's light and air into the fields

    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Surroundings before;

    BOOST_DESCRIBE_CLASS(LoadLightmap, (engine::Component),
                         (LightTextures, FogEnable, FogColor, FogModeType, FogDensity, FogStartDistance,
                          FogEndDistance, AmbientColor, AmbientIntensity),
                         (), ())
};

}  // namespace game
