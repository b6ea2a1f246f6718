/*
 * Loads the files when the component is created, builds the nodes and then sets up the renderer.
 * That order matters, because the renderer's joints are picked by name from the nodes just
 * returned. Show can run again: it reuses children and renderer, and refills the renderer's lists.
 */
#include "engine/models/SkinnedModel.h"

#include "engine/core/Register.h"
#include "engine/draw/MeshRenderer.h"

namespace engine {
namespace {

Ptr<SceneObject> FindOrCreateChild(const Ptr<SceneObject>& parent, const std::string& name) {
    for (const auto& child : parent->Children())
        if (child->name == name) return child;
    return SceneObject::New(name, parent);
}

}  // namespace

void SkinnedModel::OnCreated() {
    std::vector<ModelRef> models;
    for (const std::string& file : Files)
        if (ModelRef model = Model::Load(file)) models.push_back(model);
    // Show reads the first model, so the list must not be empty.
    if (!models.empty()) Show(models);
}

void SkinnedModel::Show(const std::vector<ModelRef>& models) {
    ShowMesh(models, CreateNodes(*models.front()));
}

// Creates an object for each node, or reuses the existing objects if the character was copied.
std::vector<Ptr<SceneObject>> SkinnedModel::CreateNodes(const Model& model) {
    std::vector<Ptr<SceneObject>> nodes;
    for (const Model::Node& from : model.nodes) {
        // A parent must come before its children in the model, since its object is read from the
        // list being filled.
        Ptr<SceneObject> node = FindOrCreateChild(from.parent < 0 ? Object() : nodes[from.parent], from.name);
        node->layer = Object()->layer;
        from.Place(node->transform);
        nodes.push_back(node);
    }
    return nodes;
}

void SkinnedModel::ShowMesh(const std::vector<ModelRef>& models, const std::vector<Ptr<SceneObject>>& nodes) {
    std::vector<std::string> materialNames;
    for (const MaterialRef& material : Materials) materialNames.push_back(material->Name);
    // The old mesh is held until the new one is found, so showing the same models again can reuse
    // it.
    skinnedMesh = SkinnedMesh::Of(models, materialNames);

    auto renderer = Object()->Get<MeshRenderer>();
    if (!renderer) renderer = Object()->AddComponent<MeshRenderer>();
    renderer->Mesh = skinnedMesh->mesh;
    renderer->Materials.clear();
    for (const std::string& name : skinnedMesh->partMaterials)
        renderer->Materials.push_back(MaterialNamed(name));
    // The outer loop goes over the joints, so the objects follow the order of the bind matrices.
    renderer->Joints.clear();
    for (const std::string& joint : skinnedMesh->joints)
        for (const auto& node : nodes)
            if (node->name == joint) renderer->Joints.push_back(node);
}

MaterialRef SkinnedModel::MaterialNamed(std::string_view name) const {
    for (const MaterialRef& material : Materials)
        if (material->Name == name) return material;
    return nullptr;
}

REGISTER_COMPONENT(SkinnedModel)

}  // namespace engine
