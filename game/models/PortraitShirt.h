#pragma once
#include "engine/resources/Texture.h"

namespace game {

// Creates an overlay for a footballer's portrait, which shows the same kit as on the pitch. It consists of
// the front of the kit, cut to the shape of the shirts in portraits.
struct PortraitShirt {
    // Must be called before the kit is first drawn, because its pixels are freed after the upload to the GPU.
    // Returns null if they aren't available.
    static engine::SpriteRef Make(engine::Texture& kit);
};

}  // namespace game
