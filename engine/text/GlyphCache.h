#pragma once
#include <glm/vec2.hpp>

#include "engine/core/Color.h"
#include "engine/resources/Texture.h"
#include "engine/text/Font.h"

namespace engine {

// Pictures of letters, drawn when they are first needed and kept side by side on a few textures. When
// those are full they are left to the texts that show them, and new ones begin.
class GlyphCache {
public:
    struct Picture {
        TextureRef page;         // none for letters without a look, such as spaces
        glm::vec2 uvMin, uvMax;  // lower left and upper right
        glm::vec2 min, size;     // in pixels, from the letter's place on the line

        Color In(Color text) const;  // emoji keep their own colours
    };
    static const Picture& Find(const Font::Glyph& glyph, int pixelSize);
};

}  // namespace engine
