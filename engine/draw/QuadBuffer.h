#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <vector>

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
};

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
};

}  // namespace engine
