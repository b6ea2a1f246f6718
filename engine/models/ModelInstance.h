#pragma once
#include "engine/core/Component.h"
#include "engine/draw/Material.h"
#include "engine/models/Model.h"

namespace engine {

// Shows a model that consists of many separate parts, such as a stadium. Creates an object for each node,
// with the node's name as its name and tag, so parts can be found, moved and tinted individually.
class ModelInstance : public Component {
public:
    std::string File;  // path of a built-in model
    // These materials replace the materials of the same name in the file. A mesh is only shown if this list
    // contains all of its materials.
    std::vector<MaterialRef> Materials;
    std::vector<std::string> ShadowCasters;  // names of the nodes whose meshes cast a shadow

    void OnCreated() override;

private:
    void AddRenderer(const Model::MeshInstance& instance, SceneObject& node) const;

    // True if the model's nodes exist as child objects. Copied with the object, so that a copy doesn't create
    // its nodes again.
    bool hasCreatedNodes = false;

    BOOST_DESCRIBE_CLASS(ModelInstance, (Component), (File, Materials, ShadowCasters), (), (hasCreatedNodes))
};

}  // namespace engine
