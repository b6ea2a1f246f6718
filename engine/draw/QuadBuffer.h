#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <vector>

#include "engine/core/Color.h"
#include "engine/resources/Texture.h"

namespace engine {

// A vertex of a quad, in the layout of the GPU's vertex buffer. Quads without a texture have a plain colour.
// A mask is a second texture whose alpha is multiplied by that of the quad.
struct QuadVertex {
    static constexpr std::uint8_t none = 255;

    glm::vec3 position{0};
    glm::vec2 uv{0};
    glm::vec2 maskUv{0};
    std::uint8_t color[4] = {255, 255, 255, 255};  // red, green, blue, alpha; not premultiplied
    std::uint8_t texture = none, mask = none;      // indices into QuadBuffer::Batch::textures
    std::uint8_t isAdditive = 0;                   // 1: additive blending; 0: normal blending
    std::uint8_t unused = 0;

    void SetColor(const Color& from) {
        for (int i = 0; i < 4; ++i)
            color[i] = static_cast<std::uint8_t>(std::lround(std::clamp(from[i], 0.0f, 1.0f) * 255));
    }
};

// The corners of a square with a size of 1, in the order of a quad's vertices.
inline constexpr std::array<glm::vec2, 4> quadCorners{glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1),
                                                      glm::vec2(1, 0)};
// The two triangles of a quad, as indices of its vertices.
inline constexpr std::array<std::uint32_t, 6> quadTriangles{0, 1, 2, 0, 2, 3};

// Quads in drawing order, with four vertices each. Increment `version` after changing the quads, to upload
// them to the GPU again.
struct QuadBuffer {
    static constexpr int maxTextures = 8;
    struct Batch {  // quads that are drawn with a single draw call
        std::vector<TextureRef> textures;
        int firstQuad = 0, quadCount = 0;
    };

    std::vector<QuadVertex> vertices;
    std::vector<Batch> batches;
    bool isDepthTested = false;  // true if meshes in front of the quads hide them
    int version = 0;
    std::shared_ptr<void> gpuResource;

    int QuadCount() const { return static_cast<int>(vertices.size() / 4); }
    // Returns the four corners of a quad.
    const QuadVertex* CornersOf(int quad) const { return &vertices[static_cast<std::size_t>(quad) * 4]; }
    // Puts all quads into a single batch and increments `version`.
    void FinishAsSingleBatch(std::vector<TextureRef> textures = {}) {
        batches = {{.textures = std::move(textures), .quadCount = QuadCount()}};
        ++version;
    }
};

}  // namespace engine
