#include "engine/models/SmoothedMesh.h"

#include <algorithm>
#include <array>
#include <compare>
#include <functional>
#include <glm/geometric.hpp>
#include <map>
#include <utility>

namespace engine {
namespace {

using Position = std::array<float, 3>;

Position PositionOf(const MeshVertex& vertex) {
    return {vertex.position.x, vertex.position.y, vertex.position.z};
}

// The weight of a joint, added up over several vertices.
struct JointInfluence {
    int weight;
    std::uint8_t joint;
    auto operator<=>(const JointInfluence&) const = default;
};

// Sets the joints of a vertex between two others: the four with the largest influence on them.
void MixJoints(const MeshVertex& a, const MeshVertex& b, MeshVertex& middle) {
    std::array<JointInfluence, 8> influences{};
    auto end = influences.begin();
    for (const MeshVertex* vertex : {&a, &b}) {
        for (std::size_t i = 0; i < 4; ++i) {
            const std::uint8_t joint = vertex->joints[i];
            const auto influence = std::ranges::find(influences.begin(), end, joint, &JointInfluence::joint);
            if (influence == end) ++end;
            influence->joint = joint;
            influence->weight += vertex->weights[i];
        }
    }
    std::ranges::sort(influences, std::greater());

    int sum = 0;
    for (std::size_t i = 0; i < 4; ++i) sum += influences[i].weight;
    if (sum == 0) return;  // the mesh has no joints
    int remaining = 255;
    for (std::size_t i = 0; i < 4; ++i) {
        middle.joints[i] = influences[i].joint;
        middle.weights[i] = static_cast<std::uint8_t>(influences[i].weight * 255 / sum);
        remaining -= middle.weights[i];
    }
    middle.weights[0] += remaining;  // the weights must add up to 255, in spite of rounding
}

class Smoother {
public:
    explicit Smoother(const Mesh& from) : from(from) {
        for (std::size_t i = 0; i + 2 < from.indices.size(); i += 3) {
            const MeshVertex* corners[] = {Corner(i), Corner(i + 1), Corner(i + 2)};
            const glm::vec3 normal = glm::cross(corners[1]->position - corners[0]->position,
                                                corners[2]->position - corners[0]->position);
            for (const MeshVertex* corner : corners) surfaceNormals[PositionOf(*corner)] += normal;
        }
        for (auto& [position, normal] : surfaceNormals)
            if (const float length = glm::length(normal); length > 0) normal /= length;
    }

    MeshRef Smooth() {
        smoothed->vertices = from.vertices;
        smoothed->lodIndices = from.lodIndices;
        smoothed->bindMatrices = from.bindMatrices;
        smoothed->parts = from.parts;
        for (Mesh::Part& part : smoothed->parts) {
            part.firstIndex *= 4;
            part.indexCount *= 4;
        }
        for (std::size_t i = 0; i + 2 < from.indices.size(); i += 3) {
            const std::uint32_t a = from.indices[i], b = from.indices[i + 1], c = from.indices[i + 2];
            const std::uint32_t ab = Middle(a, b), bc = Middle(b, c), ca = Middle(c, a);
            smoothed->indices.insert(smoothed->indices.end(), {a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca});
        }
        return smoothed;
    }

private:
    const MeshVertex* Corner(std::size_t index) const { return &from.vertices[from.indices[index]]; }

    // Returns the index of the vertex in the middle of an edge.
    std::uint32_t Middle(std::uint32_t a, std::uint32_t b) {
        const auto next = static_cast<std::uint32_t>(smoothed->vertices.size());
        const auto [middle, isNew] = middles.try_emplace({std::min(a, b), std::max(a, b)}, next);
        if (isNew) smoothed->vertices.push_back(Between(from.vertices[a], from.vertices[b]));
        return middle->second;
    }

    MeshVertex Between(const MeshVertex& a, const MeshVertex& b) const {
        MeshVertex middle;
        // Phong tessellation: the middle of the edge is projected onto the tangent planes at both ends, and
        // moved halfway towards the average of these points.
        const glm::vec3 half = (b.position - a.position) * 0.5f;
        const glm::vec3 normalA = surfaceNormals.at(PositionOf(a));
        const glm::vec3 normalB = surfaceNormals.at(PositionOf(b));
        const glm::vec3 offset =
            (normalB * glm::dot(half, normalB) - normalA * glm::dot(half, normalA)) * 0.25f;
        middle.position = a.position + half + offset;
        middle.normal = (a.normal + b.normal) * 0.5f;
        middle.uv = (a.uv + b.uv) * 0.5f;
        middle.lightUv = (a.lightUv + b.lightUv) * 0.5f;
        MixJoints(a, b, middle);
        return middle;
    }

    const Mesh& from;
    MeshRef smoothed = std::make_shared<Mesh>();
    // The average normal of the triangles around each position. The normals of the vertices can't be used,
    // because some models have normals that are smoother than their surface.
    std::map<Position, glm::vec3> surfaceNormals;
    std::map<std::pair<std::uint32_t, std::uint32_t>, std::uint32_t> middles;  // by the ends of the edge
};

}  // namespace

MeshRef SmoothedMesh(const Mesh& mesh) { return Smoother(mesh).Smooth(); }

}  // namespace engine
