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
    bool isRichText = true;  // <color=#RRGGBBAA>, <color=red>, </color>
};

// Breaks a text into lines of a maximum width and positions its glyphs. Chinese and Japanese text may break
// between any two characters, except next to punctuation. A word that is longer than a line is split. Glyphs
// are in logical (reading) order, even in right-to-left text.
class TextLayout {
public:
    static constexpr float noLimit = std::numeric_limits<float>::infinity();

    struct PositionedGlyph {
        Font::Glyph glyph;
        std::uint32_t at;  // byte offset in the text
        float x;           // from the left end of its line
        std::optional<Color> color;
        glm::vec2 shift{0};          // offset from that position
        std::uint8_t bidiLevel = 0;  // odd: right to left
    };
    struct Line {
        std::uint32_t firstGlyph, endGlyph;
        std::uint32_t from, to;  // byte offsets in the text, without the line break
        float width;             // without trailing spaces
    };

    TextLayout(std::string_view text, const TextStyle& style, float maxWidth = noLimit);

    const std::vector<PositionedGlyph>& Glyphs() const { return glyphs; }
    const std::vector<Line>& Lines() const { return lines; }
    bool BreaksWords() const { return breaksWords; }
    float Size() const { return size; }  // font size
    float Width() const;
    float LineHeight() const { return lineHeight; }
    float Height() const { return lineHeight * lines.size(); }
    float Baseline() const { return baseline; }  // from the top of a line
    float CaretAt(std::size_t bytes) const;      // x position after this many bytes of a single-line text

    // Returns the largest integer font size between min and max at which the text fits, or min if it never
    // does.
    static float FittingSize(std::string_view text, TextStyle style, float width, float height, bool wraps,
                             float min, float max);

private:
    struct LineBuilder;
    bool LayOutSimple(std::string_view text, const TextStyle& style, const Font& font, float maxWidth);
    void LayOutShaped(std::string_view text, const TextStyle& style, const Font& font, float maxWidth);
    void ReorderLine(const Line& line);

    std::vector<PositionedGlyph> glyphs;
    std::vector<Line> lines;
    float size, lineHeight, baseline;
    bool breaksWords = false;
};

// Escapes text typed by a player, so that it contains no tags and doesn't change the direction of the
// surrounding text.
std::string EscapeTags(std::string_view typed);

std::string InCapitals(std::string_view text);  // doesn't change tags

std::u32string DecodeUtf8(std::string_view text);

bool HasRightToLeftText(std::string_view text);  // true if any part of it is, such as Arabic or Hebrew

}  // namespace engine
