#pragma once
#include "engine/models/Model.h"

namespace engine {

// The bodies of several files as one mesh, moved by one skeleton. Only the chosen materials are in it, a part
// for each body that has one. Figures made of the same things share it.
class Skin {
public:
    MeshRef mesh = std::make_shared<Mesh>();
    std::vector<std::string> joints;         // by name, in the order of the mesh's bind matrices
    std::vector<std::string> partMaterials;  // one for each part

    // The parts come in the order of the materials.
    static std::shared_ptr<const Skin> Of(const std::vector<ModelRef>& models,
                                          const std::vector<std::string>& materials);

private:
    explicit Skin(const std::vector<ModelRef>& models) : models(models) {}
    void Add(const Model& model, const Model::Body& body, std::size_t part);

    std::vector<ModelRef> models;  // held, so that no others can take their place in memory
};

}  // namespace engine
