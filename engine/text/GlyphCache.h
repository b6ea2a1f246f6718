#pragma once
#include <glm/vec2.hpp>

#include "engine/core/Color.h"
#include "engine/resources/Texture.h"
#include "engine/text/Font.h"

namespace engine {

// A cache of rasterized glyphs. Glyphs are rasterized on first use and packed into a few textures. When these
// are full, the cache starts again with new ones. Texts that still display the old textures keep them alive.
class GlyphCache {
public:
    struct Bitmap {
        TextureRef page;         // null for invisible glyphs, such as spaces
        glm::vec2 uvMin, uvMax;  // lower left and upper right corners
        glm::vec2 min, size;     // in pixels, relative to the glyph's origin on the baseline

        Color In(Color text) const;  // emoji keep their own colours
    };
    static const Bitmap& Find(const Font::Glyph& glyph, int pixelSize);
};

}  // namespace engine
