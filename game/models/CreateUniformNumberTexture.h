#pragma once
#include <string>

#include "engine/resources/Texture.h"

namespace game {

// The picture of a shirt's number, put together from the digits of an atlas.
struct CreateUniformNumberTexture {
    static constexpr int TextWidhtX = 32, TextHeightY = 32;  // in pixels

    // Nothing for what isn't a number of one or two digits.
    static engine::TextureRef Create(const std::string& number, const engine::Picture& numberTexture);
};

}  // namespace game
