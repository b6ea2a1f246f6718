#pragma once
#include <string_view>
#include <vector>

#include "engine/resources/Texture.h"

namespace engine {

// A picture with its sprites, as a store of pictures keeps it: the parts that its atlas names, or the whole.
struct LoadedPicture {
    TextureRef texture;
    std::vector<SpriteRef> sprites;

    LoadedPicture() = default;
    // The atlas in the form that Resources.h tells, empty for none; `file` is named when it holds a mistake.
    LoadedPicture(TextureRef texture, std::string_view atlas, const std::string& file);

    bool IsUsed() const;  // by anybody else
};

// What an atlas file says of its density, without reading all of it; 1 for none.
float DensityOf(std::string_view atlas);

}  // namespace engine
