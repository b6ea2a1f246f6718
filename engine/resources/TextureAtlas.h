#pragma once
#include <string_view>
#include <vector>

#include "engine/resources/Texture.h"

namespace engine {

// A loaded texture and its sprites. Without an atlas file, there is a single sprite for the whole texture.
struct TextureAtlas {
    TextureRef texture;
    std::vector<SpriteRef> sprites;

    TextureAtlas() = default;
    // Creates the sprites listed in `atlasText`, the content of an atlas file (see Resources.h). If it lists
    // none, creates one sprite for the whole texture. `file` is the file name for error messages.
    TextureAtlas(TextureRef texture, std::string_view atlasText, const std::string& file);

    bool IsUsed() const;  // returns true if other objects use the texture or its sprites
};

// Returns the density of the sprites (see Sprite::density) from the content of an atlas file, without parsing
// all of it. The default is 1.
float DensityOf(std::string_view atlasText);

}  // namespace engine
