#pragma once
#include "engine/resources/Texture.h"

namespace game {

// Creates an overlay for footballers' portraits that shows the same kit as on the pitch. The overlay consists
// of the front of the kit, cut to the shape of the shirts in the portraits.
struct PortraitShirt {
    // Creates the portrait overlay from the texture of a kit. Must be called before this texture is first
    // drawn, because its pixels are freed after the upload to the GPU. Returns null if the pixels are no
    // longer available.
    static engine::SpriteRef Create(engine::Texture& kit);
};

}  // namespace game
