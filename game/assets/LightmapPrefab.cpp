#include "game/assets/LightmapPrefab.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {

void LightmapPrefab::LightmapParameter::UpdateLightmapUVs() const {
    if (!LightmapRenderer) return Debug::LogWarning("LightmapRenderer == null");
    LightmapRenderer->LightmapArea = ScaleOffset;
    LightmapRenderer->Lightmap = LightmapIndex;
}

void LightmapPrefab::UpdateLightmap() const {
    for (const auto& parameter : LightmapParameters) parameter.UpdateLightmapUVs();
}

void LightmapPrefab::SetParameter() {
    LightmapParameters.clear();
    for (const auto& renderer : Object()->GetAllInChildren<engine::MeshRenderer>())
        LightmapParameters.push_back({renderer->Lightmap, renderer->LightmapArea, renderer});
}

REGISTER_COMPONENT(LightmapPrefab)

}  // namespace game
