/*
 * Merges the parts with the chosen materials into one mesh, and gives the same result to later
 * callers while somebody still holds it. After a miss in the cache, parts are copied one at a
 * time: each gets its own range of indices, its own vertices, and joint numbers translated to the
 * common list. The first part copied sets that list and the bind matrices, so the order of models
 * and materials matters.
 */
#include "engine/models/SkinnedMesh.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace engine {

std::shared_ptr<const SkinnedMesh> SkinnedMesh::Of(const std::vector<ModelRef>& models,
                                                   const std::vector<std::string>& materials) {
    using Key = std::pair<std::vector<const Model*>, std::vector<std::string>>;
    // The weak pointers let a mesh go with its last user. A live mesh holds its models, so an
    // address in its key can't come to mean another model.
    static std::map<Key, std::weak_ptr<const SkinnedMesh>> cache;
    Key key{{}, materials};
    for (const ModelRef& model : models) key.first.push_back(model.get());
    // A miss leaves an empty entry here, which is erased below together with the expired ones.
    if (auto cached = cache[key].lock()) return cached;

    std::shared_ptr<SkinnedMesh> merged(new SkinnedMesh(models));
    // With the materials skin and shirt, the skin parts of all models come before the shirt parts.
    for (const std::string& material : materials)
        for (const ModelRef& model : models) merged->AddParts(*model, material);
    std::erase_if(cache, [](const auto& entry) { return entry.second.expired(); });
    cache[key] = merged;
    return merged;
}

// Adds all parts of the model that have this material.
void SkinnedMesh::AddParts(const Model& model, const std::string& material) {
    for (const Model::MeshInstance& source : model.meshes)
        for (std::size_t part = 0; part < source.materials.size(); ++part)
            if (source.materials[part] == material) AddPart(model, source, part);
}

void SkinnedMesh::AddPart(const Model& model, const Model::MeshInstance& source, std::size_t part) {
    // Nothing has been added yet, so `partMaterials` still has one entry for each part.
    if (source.joints.empty()) {
        LogError("a mesh of a character has no joints: " + source.materials[part]);
        return;
    }
    if (joints.empty()) {  // the first part defines the skeleton
        for (int joint : source.joints) joints.push_back(model.nodes[joint].name);
        mesh->bindMatrices = source.mesh->bindMatrices;
    }

    const Mesh::Part& from = source.mesh->parts[part];
    // The ranges start at the current ends of the lists, so this must come before the indices are
    // added: after 300 indices, a part with 90 covers 300 to 389.
    mesh->parts.push_back({.firstIndex = static_cast<int>(mesh->indices.size()),
                           .indexCount = from.indexCount,
                           .firstLodIndex = static_cast<int>(mesh->lodIndices.size()),
                           .lodIndexCount = from.lodIndexCount});
    partMaterials.push_back(source.materials[part]);

    // For each vertex of the source mesh, its index in `mesh`, or `none` if it hasn't been copied yet.
    constexpr std::uint32_t none = ~0u;
    std::vector<std::uint32_t> newIndices(source.mesh->vertices.size(), none);
    const std::vector<std::uint8_t> jointIndices = FindJoints(model, source);
    // Copies a vertex unless it has already been copied, and returns its index in `mesh`.
    auto copyVertex = [&](std::uint32_t vertex) {
        if (newIndices[vertex] == none) {
            newIndices[vertex] = static_cast<std::uint32_t>(mesh->vertices.size());
            MeshVertex& copy = mesh->vertices.emplace_back(source.mesh->vertices[vertex]);
            for (std::uint8_t& joint : copy.joints) joint = jointIndices[joint];
        }
        return newIndices[vertex];
    };
    for (int i = 0; i < from.indexCount; ++i)
        mesh->indices.push_back(copyVertex(source.mesh->indices[from.firstIndex + i]));
    // The table is shared with the loop above, so a vertex used by both versions is copied once.
    for (int i = 0; i < from.lodIndexCount; ++i)
        mesh->lodIndices.push_back(copyVertex(source.mesh->lodIndices[from.firstLodIndex + i]));
}

// Returns the index in `joints` for each joint of the source mesh. Joints are matched by name.
std::vector<std::uint8_t> SkinnedMesh::FindJoints(const Model& model,
                                                  const Model::MeshInstance& source) const {
    std::vector<std::uint8_t> indices;
    for (int joint : source.joints) {
        const std::string& name = model.nodes[joint].name;
        auto found = std::find(joints.begin(), joints.end(), name);
        if (found == joints.end()) {
            LogError("a mesh uses a joint that is missing from the skeleton: " + name);
            // The first joint keeps the index valid. The list can't be empty, as AddPart fills it
            // before this call.
            found = joints.begin();
        }
        indices.push_back(static_cast<std::uint8_t>(found - joints.begin()));
    }
    return indices;
}

}  // namespace engine
