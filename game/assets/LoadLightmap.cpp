#include "game/assets/LoadLightmap.h"

#include "engine/core/Register.h"

namespace game {

using engine::Surroundings;

// They are one for the whole game: other screens get theirs back.
void LoadLightmap::OnEnabled() {
    before = Surroundings::Current();
    Surroundings::Current() = {AmbientColor, AmbientIntensity, FogEnable,      FogModeType,  FogColor,
                               FogDensity,   FogStartDistance, FogEndDistance, LightTextures};
}

void LoadLightmap::OnDisabled() { Surroundings::Current() = before; }

void LoadLightmap::SetFog() {
    const Surroundings& now = Surroundings::Current();
    FogEnable = now.HasFog, FogColor = now.FogColor, FogModeType = now.Fog, FogDensity = now.FogDensity;
    FogStartDistance = now.FogStart, FogEndDistance = now.FogEnd;
    AmbientColor = now.AmbientColor, AmbientIntensity = now.AmbientIntensity;
    LightTextures.assign(now.Lightmaps.size(), nullptr);
}

REGISTER_COMPONENT(LoadLightmap)

}  // namespace game
