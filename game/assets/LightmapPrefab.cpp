/*
 * Records the lightmap index and region of each mesh renderer found under this object, and later
 * writes them back. SetParameter takes the snapshot, so the renderers must hold the right values
 * when it runs; UpdateLightmap then restores them.
 */
#include "game/assets/LightmapPrefab.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {

void LightmapPrefab::LightmapParameter::UpdateLightmapUVs() const {
    // An entry without a renderer is skipped with a warning, and the loop in UpdateLightmap goes
    // on.
    if (!LightmapRenderer) {
        Debug::LogWarning("LightmapRenderer == null");
        return;
    }
    LightmapRenderer->LightmapArea = ScaleOffset;
    LightmapRenderer->Lightmap = LightmapIndex;
}

void LightmapPrefab::UpdateLightmap() const {
    for (const auto& parameter : LightmapParameters) parameter.UpdateLightmapUVs();
}

void LightmapPrefab::SetParameter() {
    LightmapParameters.clear();
    for (const auto& renderer : Object()->GetAllInChildren<engine::MeshRenderer>()) {
        LightmapParameters.push_back({
            .LightmapIndex = renderer->Lightmap,
            .ScaleOffset = renderer->LightmapArea,
            .LightmapRenderer = renderer,
        });
    }
}

REGISTER_COMPONENT(LightmapPrefab)

}  // namespace game
