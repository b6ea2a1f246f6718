#pragma once
#include <array>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/core/Color.h"
#include "engine/resources/Texture.h"

namespace engine {

// A corner of something that UI draws. The colour is multiplied with the texture's.
struct UiVertex {
    glm::vec3 position{0};  // relative to the element's pivot, in reference pixels
    glm::vec2 uv{0};        // (0, 0) is the texture's top left corner
    Color color;
    int texture = -1;  // one of the mesh's; -1 is plain white
};

// What an element looks like: quads, each of four vertices going round (bottom left, top left, top right,
// bottom right as long as nothing turned or cut it), later ones over earlier ones.
class UiMesh {
public:
    std::vector<UiVertex> vertices;
    std::vector<TextureRef> textures;

    void Clear() {
        vertices.clear();
        textures.clear();
    }
    int AddTexture(const TextureRef& texture);  // the same again gives the same number

    struct Box {
        glm::vec2 min, max;
    };
    // UV boxes go from the texture's place of the lower left corner to that of the upper right one.
    void AddQuad(const Box& place, const Box& uv, Color color, int texture);
};

// A piece with straight edges and no dents, on its way through cuts.
struct UiPiece {
    std::array<UiVertex, 16> corners;
    int count = 0;

    // Keeps what lies on the side to which the plane (x, y, z: its normal, w: offset) points.
    void Cut(const glm::vec4& plane);
    // Calls add(vertex) with the corners of quads that cover it.
    template <class Add>
    void ToQuads(Add add) const {
        for (int i = 1; i + 1 < count; i += 2)
            add(corners[0]), add(corners[i]), add(corners[i + 1]),
                add(corners[i + 2 < count ? i + 2 : i + 1]);
    }
};

}  // namespace engine
