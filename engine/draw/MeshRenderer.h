#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"

namespace engine {

class Camera;

// Shows a mesh at its object's place. Each part of the mesh has the material of the same place in the list;
// what is beyond the list is white.
class MeshRenderer : public Component {
public:
    MeshRef Mesh;
    std::vector<MaterialRef> Materials;
    // Objects that move the mesh's corners, in the order of its bind matrices; none for a rigid body.
    std::vector<Ptr<SceneObject>> Joints;
    float Alpha = 1;                     // of the whole: below 1 solid materials fade as well
    bool CastsShadow = false;            // on the ground, in the light of a sun that has shadows
    int Lightmap = -1;                   // its place in Surroundings::Lightmaps
    glm::vec4 LightmapArea{1, 1, 0, 0};  // scale x, y and offset x, y of the mesh's place in it

    // As it was drawn last: from the mesh to the world, for each joint or the whole.
    std::vector<glm::mat4> Pose;

    const MaterialRef& MaterialOf(int part) const;
    // Changes the tint or opacity of all its materials.
    void SetTint(Color tint);

    static const std::vector<MeshRenderer*>& All();  // that are on

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(MeshRenderer, (Component),
                         (Mesh, Materials, Joints, Alpha, CastsShadow, Lightmap, LightmapArea), (), ())
};

}  // namespace engine
