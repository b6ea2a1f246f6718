#pragma once
#include <vector>

#include "engine/draw/MeshRenderer.h"

namespace game {

// Assigns regions of a stadium's lightmaps to the mesh renderers of a prefab.
class LightmapPrefab : public engine::Component {
public:
    struct LightmapParameter {
        int LightmapIndex = -1;
        glm::vec4 ScaleOffset{0};  // region of the lightmap, see MeshRenderer::LightmapArea
        engine::Ptr<engine::MeshRenderer> LightmapRenderer;

        void UpdateLightmapUVs() const;  // assigns the region to the renderer
    };

    std::vector<LightmapParameter> LightmapParameters;

    void SetParameter();          // copies the renderers' current lightmap regions to LightmapParameters
    void UpdateLightmap() const;  // assigns all regions to their renderers

    void OnEnabled() override { UpdateLightmap(); }

    BOOST_DESCRIBE_CLASS(LightmapPrefab, (engine::Component), (LightmapParameters), (), ())
};
BOOST_DESCRIBE_STRUCT(LightmapPrefab::LightmapParameter, (), (LightmapIndex, ScaleOffset, LightmapRenderer))

}  // namespace game
