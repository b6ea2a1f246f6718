#pragma once
#include <string>

#include "engine/resources/Texture.h"

namespace game {

// Creates the texture of a shirt number from an atlas of digits.
struct CreateUniformNumberTexture {
    static constexpr int TextWidhtX = 32, TextHeightY = 32;  // in pixels

    // Returns the texture, or null if `number` doesn't consist of one or two digits.
    static engine::TextureRef Create(const std::string& number, const engine::Bitmap& numberTexture);
};

}  // namespace game
