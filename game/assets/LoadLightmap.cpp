#include "game/assets/LoadLightmap.h"

#include "engine/core/Register.h"

namespace game {

using engine::Environment;

// Applies the stadium's environment settings. These are global, so the previous settings are restored when
// the stadium is disabled.
void LoadLightmap::OnEnabled() {
    previousEnvironment = Environment::Current();
    Environment::Current() = {AmbientColor, AmbientIntensity, FogEnable,      FogModeType,  FogColor,
                              FogDensity,   FogStartDistance, FogEndDistance, LightTextures};
}

void LoadLightmap::OnDisabled() { Environment::Current() = previousEnvironment; }

void LoadLightmap::SetFog() {
    const Environment& now = Environment::Current();
    FogEnable = now.HasFog;
    FogColor = now.FogColor;
    FogModeType = now.Fog;
    FogDensity = now.FogDensity;
    FogStartDistance = now.FogStart;
    FogEndDistance = now.FogEnd;
    AmbientColor = now.AmbientColor;
    AmbientIntensity = now.AmbientIntensity;
    LightTextures.assign(now.Lightmaps.size(), nullptr);
}

REGISTER_COMPONENT(LoadLightmap)

}  // namespace game
