#include "game/assets/LoadLightmap.h"

#include "engine/core/Register.h"

namespace game {

using engine::Environment;

// Applies the stadium's environment settings. These are global, so the previous settings are restored when
// the stadium is disabled.
void LoadLightmap::OnEnabled() {
    previousEnvironment = Environment::Current();
    Environment::Current() = {
        .AmbientColor = AmbientColor,
        .AmbientIntensity = AmbientIntensity,
        .HasFog = FogEnable,
        .Fog = FogModeType,
        .FogColor = FogColor,
        .FogDensity = FogDensity,
        .FogStart = FogStartDistance,
        .FogEnd = FogEndDistance,
        .Lightmaps = LightTextures,
        .LightmapDirections = DirTextures,
    };
}

void LoadLightmap::OnDisabled() { Environment::Current() = previousEnvironment; }

// Copies the global fog and ambient light to this component. Of the lightmaps, only the number is copied.
void LoadLightmap::SetFog() {
    const Environment& global = Environment::Current();
    FogEnable = global.HasFog;
    FogColor = global.FogColor;
    FogModeType = global.Fog;
    FogDensity = global.FogDensity;
    FogStartDistance = global.FogStart;
    FogEndDistance = global.FogEnd;
    AmbientColor = global.AmbientColor;
    AmbientIntensity = global.AmbientIntensity;
    LightTextures.assign(global.Lightmaps.size(), nullptr);
    DirTextures = LightTextures;
}

REGISTER_COMPONENT(LoadLightmap)

}  // namespace game
