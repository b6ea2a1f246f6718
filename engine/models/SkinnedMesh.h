#pragma once
#include "engine/models/Model.h"

namespace engine {

// The meshes of several models, merged into a single mesh with a common skeleton. Contains only the parts
// with the given materials. Characters with the same models and materials share the mesh.
class SkinnedMesh {
public:
    MeshRef mesh = std::make_shared<Mesh>();
    std::vector<std::string> joints;         // names of the joints, in the order of the mesh's bind matrices
    std::vector<std::string> partMaterials;  // material name of each part

    // Merges the models, or returns the cached result of an earlier call. The parts of the mesh are in the
    // order of `materials`.
    static std::shared_ptr<const SkinnedMesh> Of(const std::vector<ModelRef>& models,
                                                 const std::vector<std::string>& materials);

private:
    explicit SkinnedMesh(const std::vector<ModelRef>& models) : models(models) {}
    void AddParts(const Model& model, const std::string& material);
    void AddPart(const Model& model, const Model::MeshInstance& source, std::size_t part);
    std::vector<std::uint8_t> FindJoints(const Model& model, const Model::MeshInstance& source) const;

    std::vector<ModelRef> models;  // keeps the models in memory, because their addresses are cache keys
};

}  // namespace engine
