/*
 * Builds a tree of objects from the nodes of a model, then puts renderers on those that carry a
 * rigid mesh. The nodes come first because meshes refer to them by index.
 */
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
    // `nodes` grows in the order of the model's nodes, so a parent's index already points to its
    // object.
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
    std::vector<MaterialRef> materials;
    for (const std::string& name : instance.materials) {
        const auto material = std::ranges::find(Materials, name, &Material::Name);
        // Leaves before the renderer is added: the node still exists, but shows nothing of this
        // mesh.
        if (material == Materials.end()) return;
        // Each part gets its own copy, so it can be tinted individually.
        materials.push_back(std::make_shared<Material>(**material));
    }

    auto renderer = node.AddComponent<MeshRenderer>();
    renderer->Mesh = instance.mesh;
    renderer->CastsShadow = std::ranges::count(ShadowCasters, node.name) > 0;
    renderer->Materials = materials;
}

REGISTER_COMPONENT(ModelInstance)

}  // namespace engine
