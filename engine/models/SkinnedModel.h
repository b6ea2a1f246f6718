#pragma once
#include "engine/core/Component.h"
#include "engine/draw/Material.h"
#include "engine/models/SkinnedMesh.h"

namespace engine {

// A character that is assembled from several model files, such as the body and the head of a footballer. The
// nodes of the first file are created as child objects. The meshes of all files are merged into one, which
// the object itself renders.
class SkinnedModel : public Component {
public:
    std::vector<std::string> Files;  // paths of the built-in models to show initially
    // Replacements for the materials in the model files, matched by name. The parts of the character are
    // drawn in this order. Parts without a replacement material are hidden.
    std::vector<MaterialRef> Materials;

    // Replaces the models that the character consists of.
    void Show(const std::vector<ModelRef>& models);

    void OnCreated() override;

private:
    std::vector<Ptr<SceneObject>> CreateNodes(const Model& model);
    void ShowMesh(const std::vector<ModelRef>& models, const std::vector<Ptr<SceneObject>>& nodes);
    MaterialRef MaterialNamed(std::string_view name) const;

    // Kept in memory so that other characters can share the mesh.
    std::shared_ptr<const SkinnedMesh> skinnedMesh;

    BOOST_DESCRIBE_CLASS(SkinnedModel, (Component), (Files, Materials), (), ())
};

}  // namespace engine
