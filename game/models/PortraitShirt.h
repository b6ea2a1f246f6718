#pragma once
#include "engine/resources/Texture.h"

namespace game {

// Creates an overlay for footballers' portraits that shows the same kit as on the pitch. The overlay consists
// of the front of the kit, cut to the shape of the shirts in the portraits.
struct PortraitShirt {
    // Must be called before the kit is first drawn, because the pixels of a texture are freed after the
    // upload to the GPU. Returns null if the pixels aren't available.
    static engine::SpriteRef Create(engine::Texture& kit);
};

}  // namespace game
