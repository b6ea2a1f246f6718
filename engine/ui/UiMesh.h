#pragma once
#include <array>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/core/Color.h"
#include "engine/resources/Texture.h"

namespace engine {

// A vertex of a UI mesh. Its colour is multiplied by the colour of the texture.
struct UiVertex {
    glm::vec3 position{0};  // relative to the element's pivot, in reference pixels
    glm::vec2 uv{0};        // (0, 0) is the texture's top left corner
    Color color;
    int texture = -1;  // index into UiMesh::textures; -1: plain white
};

// The mesh of a UI element. It consists of quads with four vertices each: bottom left, top left, top right
// and bottom right, unless the quad was rotated or clipped. Later quads are drawn over earlier ones.
class UiMesh {
public:
    static constexpr int noTexture = -1;  // texture index of plain quads

    std::vector<UiVertex> vertices;
    std::vector<TextureRef> textures;

    void Clear() {
        vertices.clear();
        textures.clear();
    }
    // Adds the texture unless the mesh already contains it. Returns its index, or noTexture if it is null.
    int AddTexture(const TextureRef& texture);

    struct Box {
        glm::vec2 min, max;
    };
    // Adds a quad. `uv` contains the texture coordinates of its lower left and upper right corners.
    void AddQuad(const Box& area, const Box& uv, Color color, int texture);
};

// A convex polygon with up to 16 vertices. Used to clip quads.
struct UiPolygon {
    std::array<UiVertex, 16> vertices;
    int count = 0;

    // Keeps the part of the polygon in front of the plane, where dot(plane.xyz, position) + plane.w >= 0.
    void Clip(const glm::vec4& plane);
    void AddVertex(const UiVertex& vertex);  // does nothing if the polygon already has 16 vertices
    // Divides the polygon into quads and calls add(vertex) for each of their vertices.
    template <class Add>
    void ToQuads(Add add) const {
        for (int i = 1; i + 1 < count; i += 2) {
            add(vertices[0]);
            add(vertices[i]);
            add(vertices[i + 1]);
            // If only a triangle is left, its last vertex counts twice.
            add(vertices[i + 2 < count ? i + 2 : i + 1]);
        }
    }
};

}  // namespace engine
