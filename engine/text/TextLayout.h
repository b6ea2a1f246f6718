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
    FontRef font;  // the usual one without it
    float size = 24;
    float lineSpacing = 1;
    bool readsTags = true;  // <color=#RRGGBBAA>, <color=red>, </color>
};

// Where the letters of a text go: in lines that break at a width. Chinese and Japanese break between any two
// letters but for their punctuation; a word that is longer than a line breaks inside. Letters come in the
// order of reading, whichever way that goes.
class TextLayout {
public:
    static constexpr float noLimit = std::numeric_limits<float>::infinity();

    struct Letter {
        Font::Glyph glyph;
        std::uint32_t at;  // in the text, in bytes
        float x;           // from the left end of its line
        std::optional<Color> color;
        glm::vec2 shift{0};          // from there
        std::uint8_t direction = 0;  // odd: from right to left
    };
    struct Line {
        std::uint32_t firstLetter, endLetter;
        std::uint32_t from, to;  // in the text, without the break
        float width;             // without spaces at the end
    };

    TextLayout(std::string_view text, const TextStyle& style, float maxWidth = noLimit);

    const std::vector<Letter>& Letters() const { return letters; }
    const std::vector<Line>& Lines() const { return lines; }
    bool BreaksWords() const { return breaksWords; }
    float Size() const { return size; }  // of the letters
    float Width() const;
    float LineHeight() const { return lineHeight; }
    float Height() const { return lineHeight * lines.size(); }
    float Baseline() const { return baseline; }  // from the top of a line
    float CaretAt(std::size_t bytes) const;      // behind so many, on a single line

    // The greatest whole size from min to max in which the text fits, or min.
    static float FittingSize(std::string_view text, TextStyle style, float width, float height, bool wraps,
                             float min, float max);

private:
    struct Breaker;
    bool Lay(std::string_view text, const TextStyle& style, const Font& font, float maxWidth);
    void LayShaped(std::string_view text, const TextStyle& style, const Font& font, float maxWidth);
    void Order(const Line& line);

    std::vector<Letter> letters;
    std::vector<Line> lines;
    float size, lineHeight, baseline;
    bool breaksWords = false;
};

// A text that somebody typed: nothing in it is taken for a tag, and what stands around it keeps its
// direction.
std::string WithoutTags(std::string_view typed);

std::string InCapitals(std::string_view text);  // all but its tags

std::u32string LettersOf(std::string_view text);  // of UTF-8

bool ReadsLeftwards(std::string_view text);  // all or a part, as Arabic and Hebrew do

}  // namespace engine
