#pragma once
#include "engine/resources/Texture.h"

namespace game {

// What lies over somebody's portrait, so that he wears there what he wears on the pitch: the front of the kit
// in the shape of the portraits' shirts.
struct PortraitShirt {
    // Of the kit's picture as it was loaded: once it is drawn, only the graphics card has it, and there is
    // none.
    static engine::SpriteRef Make(engine::Texture& kit);
};

}  // namespace game
