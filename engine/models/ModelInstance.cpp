#include "engine/models/ModelInstance.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/draw/MeshRenderer.h"

namespace engine {

void ModelInstance::OnCreated() {
    ModelRef model = Model::Load(File);
    if (!model || hasCreatedNodes) return;
    hasCreatedNodes = true;

    std::vector<Ptr<SceneObject>> nodes;
    for (const Model::Node& from : model->nodes) {
        auto node = SceneObject::New(from.name, from.parent < 0 ? Object() : nodes[from.parent]);
        node->tag = from.name;
        node->layer = Object()->layer;
        from.Place(node->transform);
        nodes.push_back(node);
    }
    for (const Model::MeshInstance& instance : model->meshes)
        if (instance.node >= 0) AddRenderer(instance, *nodes[instance.node]);
}

void ModelInstance::AddRenderer(const Model::MeshInstance& instance, SceneObject& node) const {
    const std::vector<MaterialRef> materials = CopyMaterials(instance.materials);
    const bool hasAllMaterials = materials.size() >= instance.materials.size();
    if (!hasAllMaterials) return;
    auto renderer = node.AddComponent<MeshRenderer>();
    renderer->Mesh = instance.mesh;
    renderer->CastsShadow = std::ranges::count(ShadowCasters, node.name) > 0;
    renderer->Materials = materials;
}

// Returns copies of the materials with the given names, so each part can be tinted individually.
std::vector<MaterialRef> ModelInstance::CopyMaterials(const std::vector<std::string>& names) const {
    std::vector<MaterialRef> copies;
    for (const std::string& name : names)
        for (const MaterialRef& material : Materials)
            if (material->Name == name) {
                copies.push_back(std::make_shared<Material>(*material));
                break;
            }
    return copies;
}

REGISTER_COMPONENT(ModelInstance)

}  // namespace engine
