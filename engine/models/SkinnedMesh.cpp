#include "engine/models/SkinnedMesh.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace engine {

std::shared_ptr<const SkinnedMesh> SkinnedMesh::Of(const std::vector<ModelRef>& models,
                                                   const std::vector<std::string>& materials) {
    using Key = std::pair<std::vector<const Model*>, std::vector<std::string>>;
    static std::map<Key, std::weak_ptr<const SkinnedMesh>> cache;
    Key key{{}, materials};
    for (const ModelRef& model : models) key.first.push_back(model.get());
    if (auto cached = cache[key].lock()) return cached;
    std::shared_ptr<SkinnedMesh> skin(new SkinnedMesh(models));
    for (const std::string& material : materials)
        for (const ModelRef& model : models)
            for (const Model::MeshInstance& source : model->meshes)
                for (std::size_t part = 0; part < source.materials.size(); ++part)
                    if (source.materials[part] == material) skin->Add(*model, source, part);
    std::erase_if(cache, [](const auto& entry) { return entry.second.expired(); });
    cache[key] = skin;
    return skin;
}

void SkinnedMesh::Add(const Model& model, const Model::MeshInstance& source, std::size_t part) {
    if (joints.empty()) {
        for (int joint : source.joints) joints.push_back(model.nodes[joint].name);
        mesh->bindMatrices = source.mesh->bindMatrices;
    }
    std::vector<std::uint8_t> jointIndices;  // for each joint of the source mesh, its index in `joints`
    for (int joint : source.joints) {
        auto found = std::find(joints.begin(), joints.end(), model.nodes[joint].name);
        if (found == joints.end())
            LogError("a mesh uses a joint that is missing from the skeleton: " + model.nodes[joint].name);
        jointIndices.push_back(static_cast<std::uint8_t>(found == joints.end() ? 0 : found - joints.begin()));
    }
    const Mesh::Part& from = source.mesh->parts[part];
    mesh->parts.push_back({static_cast<int>(mesh->indices.size()), from.indexCount,
                           static_cast<int>(mesh->lodIndices.size()), from.lodIndexCount});
    partMaterials.push_back(source.materials[part]);
    constexpr std::uint32_t none = ~0u;
    // For each vertex of the source mesh, its index in `mesh`, or `none` if it hasn't been added yet.
    std::vector<std::uint32_t> newIndices(source.mesh->vertices.size(), none);
    auto add = [&](const std::vector<std::uint32_t>& sourceIndices, int first, int count,
                   std::vector<std::uint32_t>& indices) {
        for (int i = first; i < first + count; ++i) {
            std::uint32_t& copy = newIndices[sourceIndices[i]];
            if (copy == none) {
                copy = static_cast<std::uint32_t>(mesh->vertices.size());
                mesh->vertices.push_back(source.mesh->vertices[sourceIndices[i]]);
                for (std::uint8_t& joint : mesh->vertices.back().joints) joint = jointIndices[joint];
            }
            indices.push_back(copy);
        }
    };
    add(source.mesh->indices, from.firstIndex, from.indexCount, mesh->indices);
    add(source.mesh->lodIndices, from.firstLodIndex, from.lodIndexCount, mesh->lodIndices);
}

}  // namespace engine
