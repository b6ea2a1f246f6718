#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <vector>

#include "engine/resources/Texture.h"

namespace engine {

// A corner of a quad on its way to the card. Without a texture it is plain colour; a mask's opacity is
// multiplied in.
struct QuadVertex {
    static constexpr std::uint8_t none = 255;

    glm::vec3 position{0};
    glm::vec2 uv{0};
    glm::vec2 maskUv{0};
    std::uint8_t color[4] = {255, 255, 255, 255};  // red, green, blue, opacity, not multiplied
    std::uint8_t texture = none, mask = none;      // places in the batch's textures
    std::uint8_t shines = 0;                       // 1: adds its light to what is behind it
    std::uint8_t unused = 0;
};

// Flat things to draw in order, four vertices a quad. Whoever fills it moves the version on after a change;
// what stands still is sent to the card once.
struct QuadBuffer {
    static constexpr int maxTextures = 8;
    struct Batch {  // one draw call
        std::vector<TextureRef> textures;
        int firstQuad = 0, quadCount = 0;
    };

    std::vector<QuadVertex> vertices;
    std::vector<Batch> batches;
    bool isAmongMeshes = false;  // what stands before them hides them
    int version = 0;
    std::shared_ptr<void> onCard;
};

}  // namespace engine
