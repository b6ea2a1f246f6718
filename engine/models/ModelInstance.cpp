#include "engine/models/ModelInstance.h"

#include "engine/core/Register.h"
#include "engine/draw/MeshRenderer.h"

namespace engine {

void ModelInstance::OnCreated() {
    ModelRef model = Model::Load(File);
    if (!model || std::exchange(hasCreatedNodes, true)) return;
    std::vector<Ptr<SceneObject>> nodes;
    for (const Model::Node& from : model->nodes) {
        auto node = SceneObject::New(from.name, from.parent < 0 ? Object() : nodes[from.parent]);
        node->tag = from.name;
        node->layer = Object()->layer;
        node->transform.SetLocalPosition(from.position);
        node->transform.SetLocalRotation(from.rotation);
        node->transform.SetLocalScale(from.scale);
        nodes.push_back(node);
    }
    for (const Model::MeshInstance& instance : model->meshes) {
        if (instance.node < 0) continue;
        auto renderer = nodes[instance.node]->AddComponent<MeshRenderer>();
        renderer->Mesh = instance.mesh;
        renderer->CastsShadow = CastsShadow;
        for (const std::string& name : instance.materials)
            // Materials are copied so that each part can be tinted individually.
            for (const MaterialRef& material : Materials)
                if (material->Name == name)
                    renderer->Materials.push_back(std::make_shared<Material>(*material));
        if (renderer->Materials.size() < instance.materials.size()) DestroyNow(Ptr<Component>(renderer));
    }
}

REGISTER_COMPONENT(ModelInstance)

}  // namespace engine
