#pragma once
#include <array>
#include <cstdint>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/FieldTraits.h"

namespace engine {

// A vertex of a mesh, which can be skinned to up to four joints. Weights from 0 to 255 stand for 0 to 1.
struct MeshVertex {
    glm::vec3 position{0};
    glm::vec3 normal{0, 0, -1};
    glm::vec2 uv{0};       // (0, 0) is the top left corner of the texture
    glm::vec2 lightUv{0};  // texture coordinates in the lightmap
    std::array<std::uint8_t, 4> joints{0, 0, 0, 0};
    std::array<std::uint8_t, 4> weights{0, 0, 0, 0};
};

// A triangle mesh, which can be shared by several renderers. Front faces are wound clockwise. Each part of a
// mesh has its own material. Increment `version` after changing a mesh.
class Mesh {
public:
    // The triangles of one part of the mesh: a range of `indices` for the detailed version, and a range of
    // `lodIndices` for the simplified one.
    struct Part {
        int firstIndex = 0, indexCount = 0;
        int firstLodIndex = 0, lodIndexCount = 0;
    };

    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
    // Indices of a simplified version of the mesh, which is drawn at a distance. May be empty.
    std::vector<std::uint32_t> lodIndices;
    std::vector<Part> parts;
    // Inverse bind matrices, from mesh space to the space of each joint. Empty for a rigid mesh.
    std::vector<glm::mat4> bindMatrices;
    int version = 0;
    std::shared_ptr<void> gpuResource;

    struct Sphere {
        glm::vec3 center{0};
        float radius = 0;
    };
    const Sphere& BoundingSphere() const;  // contains all vertices

    struct Box {
        glm::vec3 min{1e9f}, max{-1e9f};  // an empty box
    };
    // Returns a bounding box for each joint, which contains the vertices that are skinned to the joint. A
    // mesh without joints has a single box for all vertices.
    const std::vector<Box>& JointBoxes() const;

    // Returns a shared built-in mesh with a size of 1, centred at the origin: "Box", "Sphere", "Quad"
    // (upright, visible from -Z) or "Floor" (a quad visible from above). Returns null for any other name.
    static std::shared_ptr<Mesh> BuiltIn(std::string_view name);

private:
    // Cached results of BoundingSphere and JointBoxes, and the versions for which they were calculated.
    mutable Sphere boundingSphere;
    mutable int boundingSphereVersion = -1;
    mutable std::vector<Box> jointBoxes;
    mutable int jointBoxesVersion = -1;
};

using MeshRef = std::shared_ptr<Mesh>;

template <>
struct FieldTraits<MeshRef> {
    static void Read(const ContentNode& from, MeshRef& field, ReferenceResolver& resolver);
    static void Release(MeshRef& field) { field = nullptr; }
};

}  // namespace engine
