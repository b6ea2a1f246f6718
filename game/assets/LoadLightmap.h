#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "engine/draw/Environment.h"

namespace game {

// Applies the lightmaps, fog and ambient light of a stadium while the component is enabled.
class LoadLightmap : public engine::Component {
public:
    std::vector<engine::TextureRef> LightTextures;
    std::vector<engine::TextureRef> DirTextures;  // see Environment::LightmapDirections
    bool FogEnable = true;
    engine::Color FogColor;
    engine::Environment::FogKind FogModeType = engine::Environment::FogKind::Linear;
    float FogDensity = 0;
    float FogStartDistance = 0, FogEndDistance = 0;
    engine::Color AmbientColor;
    float AmbientIntensity = 1;

    void SetFog();  // copies the global fog and ambient light to this component

    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Environment previousEnvironment;

    BOOST_DESCRIBE_CLASS(LoadLightmap, (engine::Component),
                         (LightTextures, DirTextures, FogEnable, FogColor, FogModeType, FogDensity,
                          FogStartDistance, FogEndDistance, AmbientColor, AmbientIntensity),
                         (), ())
};

}  // namespace game
