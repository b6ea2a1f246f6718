#pragma once
#include <glm/vec2.hpp>

#include "engine/core/Color.h"
#include "engine/resources/Texture.h"
#include "engine/text/Font.h"

namespace engine {

// A cache of rasterized glyphs. Glyphs are rasterized on first use and packed into a few textures. When all
// textures are full, the cache is cleared and starts with new ones. The old textures stay alive as long as
// any displayed text uses them.
class GlyphCache {
public:
    // A rasterized glyph: its area on a page, and where to draw it.
    struct Image {
        TextureRef page;         // texture that contains the glyph; null for invisible glyphs, such as spaces
        glm::vec2 uvMin, uvMax;  // texture coordinates of the lower left and upper right corners
        // Lower left corner relative to the glyph's origin on the baseline, and size, in pixels.
        glm::vec2 lowerLeft, size;

        // Returns the tint for drawing this glyph in text of the given colour. Emoji keep their own colours.
        Color TintFor(Color text) const;
    };
    static const Image& Find(const Font::Glyph& glyph, int pixelSize);
};

}  // namespace engine
