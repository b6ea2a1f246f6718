#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string_view>
#include <vector>

#include "engine/text/Font.h"

namespace engine {

// A glyph as it appears in its context: it may be joined to its neighbours, or placed above or below them. A
// character may need several glyphs, and several characters may share one.
struct ShapedGlyph {
    Font::Glyph glyph;
    std::uint32_t codePointIndex;  // of the first code point that the glyph represents
    glm::vec2 offset;        // offset from the glyph's position on the line, as a fraction of the font size
    std::uint8_t bidiLevel;  // Unicode embedding level; odd for right-to-left text
    bool mayBreakBefore;
};

// Shapes text in any language, including emoji. The glyphs are returned in logical (reading) order.
std::vector<ShapedGlyph> Shape(std::u32string_view text, const Font& font);

// Returns the indices of a line's glyphs in visual order, from left to right.
std::vector<int> ToVisualOrder(const std::vector<std::uint8_t>& bidiLevels);

// Return the byte offset of the first grapheme boundary after, or the last one before, the given offset. A
// grapheme is what a reader sees as one character; it may consist of several code points, such as a consonant
// with a vowel above it or a family emoji.
std::size_t NextGraphemeBoundary(std::string_view text, std::size_t byteOffset);
std::size_t PreviousGraphemeBoundary(std::string_view text, std::size_t byteOffset);

}  // namespace engine
