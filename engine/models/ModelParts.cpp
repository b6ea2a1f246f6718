/*
 * Creates an object below this one for each node of a model, and a renderer for each body that
 * belongs to a node. Bodies find their object by its index in `nodes`.
 */
#include "engine/models/ModelParts.h"

#include "engine/core/Register.h"
#include "engine/draw/MeshRenderer.h"

namespace engine {

void ModelParts::OnCreated() {
    ModelRef model = Model::Load(File);
    // The flag is only set once the model is there, as || stops at a failed load.
    if (!model || std::exchange(isMade, true)) return;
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
    for (const Model::Body& body : model->bodies) {
        if (body.node < 0) continue;
        auto renderer = nodes[body.node]->AddComponent<MeshRenderer>();
        renderer->Mesh = body.mesh;
        renderer->CastsShadow = CastsShadow;
        for (const std::string& name : body.materials)
            for (const MaterialRef& material : Materials)  // each part can be coloured alone
                if (material->Name == name)
                    renderer->Materials.push_back(std::make_shared<Material>(*material));
        // With 3 names and only 2 materials found, 2 < 3 holds and the renderer goes away again.
        if (renderer->Materials.size() < body.materials.size()) DestroyNow(Ptr<Component>(renderer));
    }
}

REGISTER_COMPONENT(ModelParts)

}  // namespace engine
