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

// A corner of a mesh. Joints that move it count in `weights` of 255.
struct MeshVertex {
    glm::vec3 position{0};
    glm::vec3 normal{0, 0, -1};
    glm::vec2 uv{0};       // (0, 0) is the texture's top left corner
    glm::vec2 lightUv{0};  // the same in a lightmap
    std::array<std::uint8_t, 4> joints{0, 0, 0, 0};
    std::array<std::uint8_t, 4> weights{0, 0, 0, 0};
};

// A body of triangles, shared by all that show it; their corners run clockwise for who sees their front. Each
// part has a material of its own. Whoever changes it moves the version on.
class Mesh {
public:
    struct Part {
        int firstIndex = 0, indexCount = 0;
        int firstFarIndex = 0, farIndexCount = 0;
    };

    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<std::uint32_t> farIndices;  // fewer triangles with the same corners, if it has them
    std::vector<Part> parts;
    std::vector<glm::mat4> bindMatrices;  // from the mesh to each joint, if joints move it
    int version = 0;
    std::shared_ptr<void> onCard;

    // The ball around all its corners.
    struct Bounds {
        glm::vec3 center{0};
        float radius = 0;
    };
    const Bounds& GetBounds() const;

    // Around the corners that each joint moves; one around all without joints.
    struct Box {
        glm::vec3 min{1e9f}, max{-1e9f};
    };
    const std::vector<Box>& JointBoxes() const;

    // "Box" and "Ball" of size 1 around their middle; "Quad": upright, seen from in front (from -Z);
    // "Floor": a quad that is seen from above. Made once.
    static std::shared_ptr<Mesh> Shape(std::string_view name);

private:
    mutable Bounds bounds;
    mutable int boundsVersion = -1;
    mutable std::vector<Box> boxes;
    mutable int boxesVersion = -1;
};

using MeshRef = std::shared_ptr<Mesh>;

template <>
struct FieldTraits<MeshRef> {
    static void Read(const ContentNode& from, MeshRef& field, PrefabReader& reader);
    static void Release(MeshRef& field) { field = nullptr; }
};

}  // namespace engine
