#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"

namespace engine {

class Camera;

// Draws a mesh at its object's position. Each part of the mesh uses the material with the same index, or
// plain white if there is no such material.
class MeshRenderer : public Component {
public:
    MeshRef Mesh;
    std::vector<MaterialRef> Materials;
    // Joints of a skinned mesh, in the order of its bind matrices. Empty for a rigid mesh.
    std::vector<Ptr<SceneObject>> Joints;
    float Alpha = 1;                     // opacity of the whole mesh; also applies to opaque materials
    bool CastsShadow = false;            // onto the ground, in the colour SunLight::Shadow
    int Lightmap = -1;                   // index into Environment::Lightmaps; -1: none
    glm::vec4 LightmapArea{1, 1, 0, 0};  // region of the lightmap: scale (xy) and offset (zw)

    // The pose in which the mesh was last drawn, as matrices from mesh space to world space: one per joint,
    // or a single one for a rigid mesh.
    std::vector<glm::mat4> Pose;

    const MaterialRef& MaterialOf(int part) const;
    // Tints all materials. The alpha of the tint only affects transparent materials.
    void SetTint(Color tint);

    static const std::vector<MeshRenderer*>& All();  // all enabled mesh renderers

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(MeshRenderer, (Component),
                         (Mesh, Materials, Joints, Alpha, CastsShadow, Lightmap, LightmapArea), (), ())
};

}  // namespace engine
