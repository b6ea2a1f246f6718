#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Color.h"
#include "engine/text/Font.h"

namespace engine {

struct TextStyle {
    FontRef font;  // null: the default font
    float size = 24;
    float lineSpacing = 1;
    bool isRichText = true;  // applies the tags <color=#RRGGBBAA>, <color=red> and </color>
};

// Breaks text into lines of a maximum width and positions its glyphs. Chinese and Japanese text may break
// between any two characters, except next to punctuation. A word that is longer than a line is split. Glyphs
// are in logical (reading) order, even in right-to-left text.
class TextLayout {
public:
    static constexpr float unlimitedWidth = std::numeric_limits<float>::infinity();

    struct PositionedGlyph {
        Font::Glyph glyph;
        std::uint32_t byteOffset;  // of the character in the text
        float x;                   // distance from the left end of the line
        std::optional<Color> color;
        glm::vec2 offset{0};         // added to the position, for example to place an accent above a letter
        std::uint8_t bidiLevel = 0;  // Unicode embedding level; odd for right-to-left text

        bool IsRightToLeft() const { return bidiLevel % 2 == 1; }
    };
    struct Line {
        std::uint32_t firstGlyph, endGlyph;
        std::uint32_t firstByte, endByte;  // range in the text, without the line break
        float width;                       // without trailing spaces
    };

    TextLayout(std::string_view text, const TextStyle& style, float maxWidth = unlimitedWidth);

    const std::vector<PositionedGlyph>& Glyphs() const { return glyphs; }
    const std::vector<Line>& Lines() const { return lines; }
    bool BreaksWords() const { return breaksWords; }
    float FontSize() const { return fontSize; }
    float Width() const;
    float LineHeight() const { return lineHeight; }
    float Height() const { return lineHeight * lines.size(); }
    float Baseline() const { return baseline; }  // distance from the top of a line to its baseline
    // Returns the X position of the caret at a byte offset in single-line text.
    float CaretAt(std::size_t byteOffset) const;

    // Returns the largest integer font size between minSize and maxSize at which the text fits the width and
    // height, or minSize if it doesn't fit at any size.
    static float FittingSize(std::string_view text, TextStyle style, float width, float height, bool wraps,
                             float minSize, float maxSize);

private:
    struct LineBuilder;
    bool LayOutSimple(std::string_view text, const TextStyle& style, const Font& font, float maxWidth);
    void LayOutShaped(std::string_view text, const TextStyle& style, const Font& font, float maxWidth);
    void ReorderLine(const Line& line);

    std::vector<PositionedGlyph> glyphs;
    std::vector<Line> lines;
    float fontSize, lineHeight, baseline;
    bool breaksWords = false;
};

// Escapes text typed by a player, so it can't contain colour tags or change the direction of the surrounding
// text.
std::string EscapeTags(std::string_view typed);

std::string ToUpperCase(std::string_view text);  // leaves tags unchanged

std::u32string DecodeUtf8(std::string_view text);

// Returns true if any character is written from right to left, as in Arabic or Hebrew.
bool HasRightToLeftText(std::string_view text);

}  // namespace engine
