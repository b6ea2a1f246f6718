#include "engine/text/TextLayout.h"

#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/text/LineBreaks.h"
#include "engine/text/Shape.h"

namespace engine {
namespace {

constexpr char32_t noBreakSpace = 0xa0;
constexpr char32_t wordJoiner = 0x2060;  // invisible, prevents a line break

// Text may exceed its maximum size by this many pixels, to allow for rounding errors.
constexpr float sizeTolerance = 0.01f;

// Reads the code point at a byte offset and advances the offset to the next code point. Invalid UTF-8 yields
// the replacement character.
char32_t ReadCodePoint(std::string_view text, std::size_t& byteOffset) {
    UChar32 codePoint;
    U8_NEXT_OR_FFFD(text.data(), byteOffset, text.size(), codePoint);
    return static_cast<char32_t>(codePoint);
}

// Parses a colour name such as "red", or a code such as "#FF0000".
std::optional<Color> ParseColor(std::string_view color) {
    static constexpr std::pair<std::string_view, std::string_view> names[] = {
        {"aqua", "00FFFF"},   {"black", "000000"},   {"blue", "0000FF"},   {"brown", "A52A2A"},
        {"cyan", "00FFFF"},   {"fuchsia", "FF00FF"}, {"green", "008000"},  {"grey", "808080"},
        {"lime", "00FF00"},   {"magenta", "FF00FF"}, {"maroon", "800000"}, {"navy", "000080"},
        {"olive", "808000"},  {"orange", "FFA500"},  {"purple", "800080"}, {"red", "FF0000"},
        {"silver", "C0C0C0"}, {"teal", "008080"},    {"white", "FFFFFF"},  {"yellow", "FFFF00"},
    };
    for (const auto& [name, hex] : names)
        if (color == name) return Color::FromHex(hex);
    return color.starts_with('#') ? Color::FromHex(color) : std::nullopt;
}

std::string_view WithoutQuotes(std::string_view text) {
    const bool isQuoted = text.size() >= 2 && text.front() == '"' && text.back() == '"';
    return isQuoted ? text.substr(1, text.size() - 2) : text;
}

// Parses colour tags, which may be nested. All other text in angle brackets is displayed unchanged.
class ColorTags {
public:
    // Applies the colour tag at this byte offset and advances the offset to the end of the tag. Returns false
    // if there is no valid tag.
    bool Apply(std::string_view text, std::size_t& byteOffset) {
        constexpr std::string_view openingTag = "<color=";
        constexpr std::string_view closingTag = "</color>";
        const std::string_view rest = text.substr(byteOffset);

        if (rest.starts_with(closingTag) && !colors.empty()) {
            colors.pop_back();
            byteOffset += closingTag.size();
            return true;
        }

        const std::size_t tagEnd = rest.find('>');
        if (!rest.starts_with(openingTag) || tagEnd == rest.npos) return false;
        const std::string_view name = rest.substr(openingTag.size(), tagEnd - openingTag.size());
        const std::optional<Color> color = ParseColor(WithoutQuotes(name));
        if (!color) return false;
        colors.push_back(*color);
        byteOffset += tagEnd + 1;
        return true;
    }
    std::optional<Color> CurrentColor() const {
        return colors.empty() ? std::nullopt : std::optional(colors.back());
    }

private:
    std::vector<Color> colors;
};

// Reads a text code point by code point. Colour tags aren't returned, but set the colour of the text after
// them.
struct TextReader {
    std::string_view text;
    bool isRichText;
    std::size_t nextOffset = 0;    // byte offset after the code point
    std::uint32_t byteOffset = 0;  // of the code point
    char32_t codePoint = 0;        // the code point that was read last
    ColorTags tags{};

    // Reads the next code point. Returns false at the end of the text.
    bool Read() {
        while (nextOffset < text.size()) {
            const bool wasColorTag = isRichText && text[nextOffset] == '<' && tags.Apply(text, nextOffset);
            if (wasColorTag) continue;

            byteOffset = static_cast<std::uint32_t>(nextOffset);
            codePoint = ReadCodePoint(text, nextOffset);
            if (codePoint != '\r') return true;
        }
        return false;
    }
};

// Variation selectors select another glyph for the preceding character. Phone keyboards add them to some
// symbols.
bool IsVariationSelector(char32_t c) { return c >= 0xfe00 && c < 0xfe10; }

// Returns the glyph that displays a character without text shaping.
Font::Glyph SimpleGlyph(char32_t c, const Font& font) {
    if (c == zeroWidthSpace) return {};
    const bool looksLikeSpace = c == '\t' || c == noBreakSpace;
    return font.Find(looksLikeSpace ? U' ' : c);
}

}  // namespace

// Divides glyphs into lines. A full line is broken at the last position that allows a break.
struct TextLayout::LineBuilder {
    TextLayout& layout;
    float maxWidth;
    std::size_t lineStartGlyph = 0;       // index of the line's first glyph
    std::size_t lastBreakGlyph = 0;       // index of the first glyph after the last possible line break
    std::size_t characterStartGlyph = 0;  // index of the current character's first glyph
    std::uint32_t lineStartByte = 0;      // byte offset of the line in the text
    float penX = 0;                       // X position after the last glyph
    float inkEnd = 0;                     // X position after the last visible glyph, without trailing spaces
    float inkEndAtBreak = 0;              // value of inkEnd at the last possible line break

    // Ends the line at this glyph index and byte offset. All glyphs from there on move to the next line.
    void EndLine(std::size_t endGlyph, std::uint32_t endByte, float width) {
        layout.lines.push_back({
            .firstGlyph = static_cast<std::uint32_t>(lineStartGlyph),
            .endGlyph = static_cast<std::uint32_t>(endGlyph),
            .firstByte = lineStartByte,
            .endByte = endByte,
            .width = width,
        });
        lineStartGlyph = endGlyph;
        lineStartByte = endByte;
        lastBreakGlyph = endGlyph;

        const float shift = endGlyph < layout.glyphs.size() ? layout.glyphs[endGlyph].x : penX;
        for (std::size_t i = endGlyph; i < layout.glyphs.size(); ++i) layout.glyphs[i].x -= shift;
        penX -= shift;
        inkEnd = std::max(0.0f, inkEnd - shift);
    }

    void EndParagraph(std::size_t endByte, std::size_t nextParagraphByte) {
        EndLine(layout.glyphs.size(), static_cast<std::uint32_t>(endByte), inkEnd);
        lineStartByte = static_cast<std::uint32_t>(nextParagraphByte);
        penX = 0;
        inkEnd = 0;
    }

    // Adds a glyph at the end of the line, and breaks the line if it gets too long.
    void Add(const PositionedGlyph& glyph, float width, bool isSpace, bool mayBreakBefore) {
        if (mayBreakBefore) {
            lastBreakGlyph = layout.glyphs.size();
            inkEndAtBreak = inkEnd;
        }
        const bool isNewCharacter =
            layout.glyphs.empty() || layout.glyphs.back().byteOffset != glyph.byteOffset;
        if (isNewCharacter) characterStartGlyph = layout.glyphs.size();

        layout.glyphs.push_back(glyph);
        layout.glyphs.back().x = penX;
        penX += width;
        if (isSpace) return;  // spaces at the end of a line may exceed its maximum width
        inkEnd = penX;
        BreakIfTooLong();
    }

    // Never breaks a line between the glyphs of one character.
    void BreakIfTooLong() {
        while (inkEnd > maxWidth + sizeTolerance && characterStartGlyph > lineStartGlyph) {
            if (lastBreakGlyph > lineStartGlyph) {
                EndLine(lastBreakGlyph, layout.glyphs[lastBreakGlyph].byteOffset, inkEndAtBreak);
            } else {
                const PositionedGlyph& characterStart = layout.glyphs[characterStartGlyph];
                layout.breaksWords = true;
                EndLine(characterStartGlyph, characterStart.byteOffset, characterStart.x);
            }
        }
    }
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style, float maxWidth) {
    const Font& font = style.font ? *style.font : *Font::Default();
    fontSize = style.size;
    lineHeight = font.LineHeight() * style.lineSpacing * style.size;
    baseline = (lineHeight + (font.Ascent() - font.Descent()) * style.size) / 2;

    glyphs.reserve(text.size());
    const bool isComplete = LayOutSimple(text, style, font, maxWidth);
    if (isComplete) return;

    glyphs.clear();
    lines.clear();
    breaksWords = false;
    LayOutShaped(text, style, font, maxWidth);
}

// The fast path without shaping, which is sufficient for the languages of the game. Returns false if a glyph
// needs shaping.
bool TextLayout::LayOutSimple(std::string_view text, const TextStyle& style, const Font& font,
                              float maxWidth) {
    LineBuilder builder{*this, maxWidth};
    TextReader reader{text, style.isRichText};
    char32_t previous = 0;  // 0: there is neither kerning nor a line break before the next character
    Font::Glyph previousGlyph;
    while (reader.Read()) {
        const char32_t c = reader.codePoint;
        if (c == '\n') {
            builder.EndParagraph(reader.byteOffset, reader.nextOffset);
            previous = 0;
            previousGlyph = {};
            continue;
        }
        if (IsVariationSelector(c)) continue;
        if (c == wordJoiner) {
            previous = 0;
            continue;
        }

        const Font::Glyph glyph = SimpleGlyph(c, font);
        if (glyph.font && !glyph.font->AllowsSimpleLayout()) return false;

        const bool isSameFont = glyph.font && glyph.font == previousGlyph.font;
        if (previous && isSameFont) builder.penX += glyph.font->Kerning(previous, c) * style.size;
        const bool mayBreakBefore = previous && MayBreakBetween(previous, c);
        builder.Add({.glyph = glyph, .byteOffset = reader.byteOffset, .color = reader.tags.CurrentColor()},
                    glyph.advance * style.size, IsSpace(c), mayBreakBefore);
        previous = c;
        previousGlyph = glyph;
    }
    builder.EndParagraph(text.size(), text.size());
    return true;
}

void TextLayout::LayOutShaped(std::string_view text, const TextStyle& style, const Font& font,
                              float maxWidth) {
    struct Source {
        std::uint32_t byteOffset;  // in the text
        std::optional<Color> color;
    };
    LineBuilder builder{*this, maxWidth};
    TextReader reader{text, style.isRichText};
    bool hasMoreText = true;
    while (hasMoreText) {
        std::u32string paragraph;
        std::vector<Source> sources;  // of each code point in the paragraph
        hasMoreText = reader.Read();
        while (hasMoreText && reader.codePoint != '\n') {
            paragraph += reader.codePoint == '\t' ? U' ' : reader.codePoint;
            sources.push_back({reader.byteOffset, reader.tags.CurrentColor()});
            hasMoreText = reader.Read();
        }

        for (const ShapedGlyph& shaped : Shape(paragraph, font)) {
            const Source& source = sources[shaped.codePointIndex];
            const PositionedGlyph positioned{
                .glyph = shaped.glyph,
                .byteOffset = source.byteOffset,
                .color = source.color,
                .offset = shaped.offset * fontSize,
                .bidiLevel = shaped.bidiLevel,
            };
            builder.Add(positioned, shaped.glyph.advance * fontSize,
                        IsSpace(paragraph[shaped.codePointIndex]), shaped.mayBreakBefore);
        }
        builder.EndParagraph(hasMoreText ? reader.byteOffset : text.size(), reader.nextOffset);
    }
    for (const Line& line : lines) ReorderLine(line);
}

// Moves the glyphs of a line to their visual positions if it contains right-to-left text.
void TextLayout::ReorderLine(const Line& line) {
    auto width = [this](const PositionedGlyph& positioned) { return positioned.glyph.advance * fontSize; };
    std::size_t firstTrailingSpace = line.endGlyph;
    while (firstTrailingSpace > line.firstGlyph) {
        const PositionedGlyph& previous = glyphs[firstTrailingSpace - 1];
        const bool isTrailingSpace = previous.x >= line.width && width(previous) > 0;
        if (!isTrailingSpace) break;
        --firstTrailingSpace;
    }

    std::vector<std::uint8_t> bidiLevels;
    for (std::size_t i = line.firstGlyph; i < firstTrailingSpace; ++i)
        bidiLevels.push_back(glyphs[i].bidiLevel);
    float left = 0;
    float right = 0;
    for (int i : ToVisualOrder(bidiLevels)) {
        PositionedGlyph& positioned = glyphs[line.firstGlyph + i];
        positioned.x = right;
        right += width(positioned);
    }

    // Trailing spaces of right-to-left text are placed to the left of the line, others to its right.
    for (std::size_t i = firstTrailingSpace; i < line.endGlyph; ++i) {
        PositionedGlyph& space = glyphs[i];
        if (space.IsRightToLeft()) {
            left -= width(space);
            space.x = left;
        } else {
            space.x = right;
            right += width(space);
        }
    }
}

float TextLayout::CaretAt(std::size_t byteOffset) const {
    if (glyphs.empty()) return 0;

    // Place the caret after the preceding character or, at the start of the text, before the first character.
    std::size_t precedingGlyphs = 0;
    while (precedingGlyphs < glyphs.size() && glyphs[precedingGlyphs].byteOffset < byteOffset)
        ++precedingGlyphs;
    const bool isAtStart = precedingGlyphs == 0;
    const PositionedGlyph& adjacentGlyph = glyphs[isAtStart ? 0 : precedingGlyphs - 1];
    const bool isRightEdge = adjacentGlyph.IsRightToLeft() ? isAtStart : !isAtStart;

    // Find the left or right edge of the adjacent character, which may consist of several glyphs.
    float x = adjacentGlyph.x;
    for (const PositionedGlyph& positioned : glyphs) {
        if (positioned.byteOffset != adjacentGlyph.byteOffset) continue;
        x = isRightEdge ? std::max(x, positioned.x + positioned.glyph.advance * fontSize)
                        : std::min(x, positioned.x);
    }
    return x;
}

float TextLayout::Width() const {
    float width = 0;
    for (const Line& line : lines) width = std::max(width, line.width);
    return width;
}

float TextLayout::FittingSize(std::string_view text, TextStyle style, float width, float height, bool wraps,
                              float minSize, float maxSize) {
    auto fits = [&](float size) {
        style.size = size;
        const TextLayout layout(text, style, wraps ? width : unlimitedWidth);
        return layout.Height() <= height + sizeTolerance && layout.Width() <= width + sizeTolerance &&
               !layout.BreaksWords();
    };
    if (maxSize <= minSize || fits(maxSize)) return maxSize;

    // Binary search: `fitting` is the largest size known to fit, or the minimum; `tooLarge` is the smallest
    // size known not to fit.
    int fitting = static_cast<int>(std::ceil(minSize));
    int tooLarge = static_cast<int>(std::ceil(maxSize));
    while (tooLarge - fitting > 1) {
        const int middle = (fitting + tooLarge) / 2;
        if (fits(static_cast<float>(middle)))
            fitting = middle;
        else
            tooLarge = middle;
    }
    return static_cast<float>(fitting);
}

std::u32string DecodeUtf8(std::string_view text) {
    std::u32string codePoints;
    std::size_t byteOffset = 0;
    while (byteOffset < text.size()) codePoints += ReadCodePoint(text, byteOffset);
    return codePoints;
}

bool HasRightToLeftText(std::string_view text) {
    return std::ranges::any_of(DecodeUtf8(text), [](char32_t c) {
        const UCharDirection bidiClass = u_charDirection(static_cast<UChar32>(c));
        return bidiClass == U_RIGHT_TO_LEFT || bidiClass == U_RIGHT_TO_LEFT_ARABIC;
    });
}

std::string EscapeTags(std::string_view typed) {
    constexpr const char* wordJoinerUtf8 = "\u2060";
    constexpr const char* isolateStart = "\u2068";
    constexpr const char* isolateEnd = "\u2069";

    // An invisible character after each "<" prevents it from starting a tag.
    std::string text;
    for (char c : typed) {
        text += c;
        if (c == '<') text += wordJoinerUtf8;
    }
    // Right-to-left text is isolated, so it doesn't change the order of the words around it.
    return HasRightToLeftText(typed) ? isolateStart + text + isolateEnd : text;
}

std::string ToUpperCase(std::string_view text) {
    std::string capitals;
    while (!text.empty()) {
        // The next piece is either a tag without its closing bracket, or all text before the next tag.
        const bool isTag = text.front() == '<';
        const std::string_view piece = text.substr(0, text.find(isTag ? '>' : '<'));
        if (isTag)
            capitals += piece;
        else
            icu::UnicodeString::fromUTF8(piece).toUpper(icu::Locale::getRoot()).toUTF8String(capitals);
        text.remove_prefix(piece.size());
    }
    return capitals;
}

}  // namespace engine
