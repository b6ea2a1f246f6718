#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string_view>
#include <vector>

#include "engine/text/Font.h"

namespace engine {

// A letter as it is written among its neighbours: joined to them, above or below them. One may need several
// of these, and several may share one.
struct ShapedLetter {
    Font::Glyph glyph;
    std::uint32_t at;        // the first letter of the text that it shows
    glm::vec2 shift;         // from its place on the line, in shares of the letter size
    std::uint8_t direction;  // odd: from right to left; more than 1: within such a text
    bool mayBreakBefore;
};

// Text of any languages and emoji, in the order of reading.
std::vector<ShapedLetter> Shape(std::u32string_view text, const Font& font);

// Which letters of a line stand on it from left to right.
std::vector<int> OrderOnLine(const std::vector<std::uint8_t>& directions);

// What a reader takes for one letter may be several: a vowel above a consonant, a family of emoji.
std::size_t SignAfter(std::string_view text, std::size_t at);
std::size_t SignBefore(std::string_view text, std::size_t at);

}  // namespace engine
