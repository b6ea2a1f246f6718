/*
 * Merges the parts of several models that use certain materials into one mesh with a common list
 * of joints. Skin::Of returns an existing skin for the same models and materials if one is still
 * in use; otherwise it calls Add for each matching part, which appends the part's triangles and
 * the vertices they need.
 */
#include "engine/models/Skin.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace engine {

std::shared_ptr<const Skin> Skin::Of(const std::vector<ModelRef>& models,
                                     const std::vector<std::string>& materials) {
    using Parts = std::pair<std::vector<const Model*>, std::vector<std::string>>;
    // Weak pointers, so that this map doesn't keep unused skins alive.
    static std::map<Parts, std::weak_ptr<const Skin>> made;
    Parts parts{{}, materials};
    for (const ModelRef& model : models) parts.first.push_back(model.get());
    if (auto known = made[parts].lock()) return known;
    std::shared_ptr<Skin> skin(new Skin(models));
    // The materials form the outer loop, so the parts follow the order of `materials`.
    for (const std::string& material : materials)
        for (const ModelRef& model : models)
            for (const Model::Body& body : model->bodies)
                for (std::size_t part = 0; part < body.materials.size(); ++part)
                    if (body.materials[part] == material) skin->Add(*model, body, part);
    // Also removes the empty entry that the lookup above has inserted, so the new skin is stored
    // afterwards.
    std::erase_if(made, [](const auto& entry) { return entry.second.expired(); });
    made[parts] = skin;
    return skin;
}

void Skin::Add(const Model& model, const Model::Body& body, std::size_t part) {
    // The first body decides the joints and bind matrices; those of later bodies are matched to
    // them by name.
    if (joints.empty()) {
        for (int joint : body.joints) joints.push_back(model.nodes[joint].name);
        mesh->bindMatrices = body.mesh->bindMatrices;
    }
    std::vector<std::uint8_t> places;  // of the body's joints among the common ones
    for (int joint : body.joints) {
        auto found = std::find(joints.begin(), joints.end(), model.nodes[joint].name);
        if (found == joints.end()) LogError("a body has a joint of its own: " + model.nodes[joint].name);
        // If the common joints are hip, spine and hand, a body with hip and hand gets the places 0
        // and 2. An unknown joint falls back to place 0.
        places.push_back(static_cast<std::uint8_t>(found == joints.end() ? 0 : found - joints.begin()));
    }
    const Mesh::Part& from = body.mesh->parts[part];
    // Notes where both index ranges start, so it must precede the calls of `add`.
    mesh->parts.push_back({static_cast<int>(mesh->indices.size()), from.indexCount,
                           static_cast<int>(mesh->farIndices.size()), from.farIndexCount});
    partMaterials.push_back(body.materials[part]);
    constexpr std::uint32_t none = ~0u;
    std::vector<std::uint32_t> copies(body.mesh->vertices.size(), none);  // of its corners, here
    auto add = [&](const std::vector<std::uint32_t>& corners, int first, int count,
                   std::vector<std::uint32_t>& indices) {
        for (int i = first; i < first + count; ++i) {
            // Each vertex is copied when first used: with 100 vertices in the mesh, corners 7, 9,
            // 7 become 100, 101, 100.
            std::uint32_t& copy = copies[corners[i]];
            if (copy == none) {
                copy = static_cast<std::uint32_t>(mesh->vertices.size());
                mesh->vertices.push_back(body.mesh->vertices[corners[i]]);
                for (std::uint8_t& joint : mesh->vertices.back().joints) joint = places[joint];
            }
            indices.push_back(copy);
        }
    };
    add(body.mesh->indices, from.firstIndex, from.indexCount, mesh->indices);
    // Uses the same `copies`, so distant triangles share vertices with the detailed ones.
    add(body.mesh->farIndices, from.firstFarIndex, from.farIndexCount, mesh->farIndices);
}

}  // namespace engine
