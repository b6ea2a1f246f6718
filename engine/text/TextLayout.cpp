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

// Reads the code point at a byte offset and advances the offset to the next code point. Invalid UTF-8 yields
// the replacement character.
char32_t ReadCodePoint(std::string_view text, std::size_t& at) {
    UChar32 codePoint;
    U8_NEXT_OR_FFFD(text.data(), at, text.size(), codePoint);
    return static_cast<char32_t>(codePoint);
}

std::optional<Color> NamedColor(std::string_view name) {
    static constexpr std::pair<std::string_view, std::string_view> names[] = {
        {"aqua", "00FFFF"},   {"black", "000000"},   {"blue", "0000FF"},   {"brown", "A52A2A"},
        {"cyan", "00FFFF"},   {"fuchsia", "FF00FF"}, {"green", "008000"},  {"grey", "808080"},
        {"lime", "00FF00"},   {"magenta", "FF00FF"}, {"maroon", "800000"}, {"navy", "000080"},
        {"olive", "808000"},  {"orange", "FFA500"},  {"purple", "800080"}, {"red", "FF0000"},
        {"silver", "C0C0C0"}, {"teal", "008080"},    {"white", "FFFFFF"},  {"yellow", "FFFF00"},
    };
    for (const auto& [known, hex] : names)
        if (name == known) return Color::FromHex(hex);
    return name.starts_with('#') ? Color::FromHex(name) : std::nullopt;
}

// Parses colour tags, which may be nested. All other text in angle brackets is displayed unchanged.
class ColorTags {
public:
    // Applies the colour tag at this byte offset and advances the offset to the end of the tag. Returns false
    // if there is no valid tag.
    bool Apply(std::string_view text, std::size_t& at) {
        std::string_view rest = text.substr(at);
        constexpr std::string_view open = "<color=", close = "</color>";
        if (rest.starts_with(close) && !colors.empty()) {
            colors.pop_back();
            at += close.size();
            return true;
        }
        std::size_t end = rest.find('>');
        if (!rest.starts_with(open) || end == rest.npos) return false;
        std::string_view name = rest.substr(open.size(), end - open.size());
        if (name.size() >= 2 && name.front() == '"' && name.back() == '"')
            name = name.substr(1, name.size() - 2);
        auto color = NamedColor(name);
        if (!color) return false;
        colors.push_back(*color);
        at += end + 1;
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
struct Reader {
    std::string_view text;
    bool isRichText;
    std::size_t next = 0;
    std::uint32_t at = 0;  // byte offset of the code point
    char32_t codePoint = 0;
    ColorTags tags{};

    bool Read() {
        while (next < text.size()) {
            if (isRichText && text[next] == '<' && tags.Apply(text, next)) continue;
            at = static_cast<std::uint32_t>(next);
            codePoint = ReadCodePoint(text, next);
            if (codePoint != '\r') return true;
        }
        return false;
    }
};

// Variation selectors select another glyph for the preceding character. Phone keyboards add them to some
// symbols.
bool IsVariationSelector(char32_t c) { return c >= 0xfe00 && c < 0xfe10; }

}  // namespace

// Divides glyphs into lines. A full line is broken at the last position that allows a break.
struct TextLayout::LineBuilder {
    TextLayout& layout;
    float maxWidth;
    std::size_t lineStartGlyph = 0;       // index of the line's first glyph
    std::size_t lastBreakGlyph = 0;       // index of the first glyph after the last possible line break
    std::size_t characterStartGlyph = 0;  // index of the current character's first glyph
    std::uint32_t lineStartByte = 0;      // byte offset of the line in the text
    float x = 0;                          // X position after the last glyph
    float inkEnd = 0;                     // X position after the last visible glyph, without trailing spaces
    float inkAtBreak = 0;                 // value of inkEnd at the last possible line break

    void EndLine(std::size_t endGlyph, std::uint32_t to, float width) {
        layout.lines.push_back({static_cast<std::uint32_t>(lineStartGlyph),
                                static_cast<std::uint32_t>(endGlyph), lineStartByte, to, width});
        lineStartGlyph = endGlyph;
        lineStartByte = to;
        float shift = endGlyph < layout.glyphs.size() ? layout.glyphs[endGlyph].x : x;
        for (std::size_t i = endGlyph; i < layout.glyphs.size(); ++i) layout.glyphs[i].x -= shift;
        x -= shift;
        inkEnd = std::max(0.0f, inkEnd - shift);
        lastBreakGlyph = lineStartGlyph;
    }

    void EndParagraph(std::uint32_t to, std::size_t next) {
        EndLine(layout.glyphs.size(), to, inkEnd);
        lineStartByte = static_cast<std::uint32_t>(next);
        x = inkEnd = 0;
    }

    // Adds a glyph. If the line gets too long, breaks it, but never between the glyphs of one character.
    void Add(const PositionedGlyph& glyph, float width, bool isSpace, bool mayBreakBefore) {
        if (mayBreakBefore) {
            lastBreakGlyph = layout.glyphs.size();
            inkAtBreak = inkEnd;
        }
        if (layout.glyphs.empty() || layout.glyphs.back().at != glyph.at)
            characterStartGlyph = layout.glyphs.size();
        layout.glyphs.push_back(glyph);
        layout.glyphs.back().x = x;
        x += width;
        if (isSpace) return;
        inkEnd = x;
        while (inkEnd > maxWidth + 0.01f && characterStartGlyph > lineStartGlyph) {
            if (lastBreakGlyph > lineStartGlyph) {
                EndLine(lastBreakGlyph, layout.glyphs[lastBreakGlyph].at, inkAtBreak);
            } else {
                layout.breaksWords = true;
                EndLine(characterStartGlyph, glyph.at, layout.glyphs[characterStartGlyph].x);
            }
        }
    }
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style, float maxWidth) {
    const Font& font = style.font ? *style.font : *Font::Default();
    size = style.size;
    lineHeight = font.LineHeight() * style.lineSpacing * style.size;
    baseline = (lineHeight + (font.Ascent() - font.Descent()) * style.size) / 2;
    glyphs.reserve(text.size());
    if (LayOutSimple(text, style, font, maxWidth)) return;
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
    Reader reader{text, style.isRichText};
    char32_t previous = 0;
    Font::Glyph previousGlyph;
    while (reader.Read()) {
        const char32_t c = reader.codePoint;
        if (c == '\n') {
            builder.EndParagraph(reader.at, reader.next);
            previous = 0;
            previousGlyph = {};
            continue;
        }
        if (IsVariationSelector(c)) continue;
        if (c == 0x2060) {  // word joiner: invisible, prevents a break
            previous = 0;
            continue;
        }
        Font::Glyph glyph = c == 0x200b ? Font::Glyph{} : font.Find(c == '\t' || c == 0xa0 ? U' ' : c);
        if (glyph.font && !glyph.font->AllowsSimpleLayout()) return false;
        if (previous) builder.x += font.Kerning(previousGlyph, glyph) * style.size;
        builder.Add({glyph, reader.at, 0, reader.tags.CurrentColor()}, glyph.advance * style.size, IsSpace(c),
                    previous && MayBreakBetween(previous, c));
        previous = c;
        previousGlyph = glyph;
    }
    builder.EndParagraph(static_cast<std::uint32_t>(text.size()), text.size());
    return true;
}

void TextLayout::LayOutShaped(std::string_view text, const TextStyle& style, const Font& font,
                              float maxWidth) {
    LineBuilder builder{*this, maxWidth};
    Reader reader{text, style.isRichText};
    for (bool hasMoreText = true; hasMoreText;) {
        std::u32string paragraph;
        std::vector<std::pair<std::uint32_t, std::optional<Color>>> sources;
        while ((hasMoreText = reader.Read()) && reader.codePoint != '\n') {
            paragraph += reader.codePoint == '\t' ? U' ' : reader.codePoint;
            sources.emplace_back(reader.at, reader.tags.CurrentColor());
        }
        for (const ShapedGlyph& shaped : Shape(paragraph, font)) {
            const auto& [at, color] = sources[shaped.at];
            builder.Add({shaped.glyph, at, 0, color, shaped.offset * size, shaped.bidiLevel},
                        shaped.glyph.advance * size, IsSpace(paragraph[shaped.at]), shaped.mayBreakBefore);
        }
        builder.EndParagraph(hasMoreText ? reader.at : static_cast<std::uint32_t>(text.size()), reader.next);
    }
    for (const Line& line : lines) ReorderLine(line);
}

// Moves the glyphs of a line to their visual positions if it contains right-to-left text.
void TextLayout::ReorderLine(const Line& line) {
    auto width = [this](const PositionedGlyph& positioned) { return positioned.glyph.advance * size; };
    std::size_t end = line.endGlyph;
    while (end > line.firstGlyph && glyphs[end - 1].x >= line.width && width(glyphs[end - 1]) > 0) --end;
    std::vector<std::uint8_t> bidiLevels;
    for (std::size_t i = line.firstGlyph; i < end; ++i) bidiLevels.push_back(glyphs[i].bidiLevel);
    float left = 0, right = 0;
    for (int i : ToVisualOrder(bidiLevels)) {
        PositionedGlyph& positioned = glyphs[line.firstGlyph + i];
        positioned.x = std::exchange(right, right + width(positioned));
    }
    // At the end of a line, spaces of right-to-left text are placed to the left of the line, others to its
    // right.
    for (; end < line.endGlyph; ++end) {
        PositionedGlyph& space = glyphs[end];
        if (space.bidiLevel % 2 == 1)
            space.x = left -= width(space);
        else
            space.x = std::exchange(right, right + width(space));
    }
}

float TextLayout::CaretAt(std::size_t bytes) const {
    std::size_t end = 0;
    while (end < glyphs.size() && glyphs[end].at < bytes) ++end;
    if (glyphs.empty()) return 0;
    // Places the caret after the preceding character or, at the start of the text, before the first
    // character.
    const PositionedGlyph& adjacentGlyph = glyphs[end == 0 ? 0 : end - 1];
    const bool isRightEdge = (adjacentGlyph.bidiLevel % 2 == 0) == (end > 0);
    float x = adjacentGlyph.x;
    // Find the left or right edge of the adjacent character, which may consist of several glyphs.
    for (const PositionedGlyph& positioned : glyphs) {
        if (positioned.at != adjacentGlyph.at) continue;
        x = isRightEdge ? std::max(x, positioned.x + positioned.glyph.advance * size)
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
                              float min, float max) {
    auto fits = [&](float size) {
        style.size = size;
        TextLayout layout(text, style, wraps ? width : unlimitedWidth);
        return layout.Height() <= height + 0.01f && layout.Width() <= width + 0.01f && !layout.BreaksWords();
    };
    if (max <= min || fits(max)) return max;
    int low = static_cast<int>(std::ceil(min)), high = static_cast<int>(std::ceil(max));
    while (high - low > 1) {
        int middle = (low + high) / 2;
        (fits(static_cast<float>(middle)) ? low : high) = middle;
    }
    return static_cast<float>(low);
}

std::u32string DecodeUtf8(std::string_view text) {
    std::u32string codePoints;
    for (std::size_t at = 0; at < text.size();) codePoints += ReadCodePoint(text, at);
    return codePoints;
}

bool HasRightToLeftText(std::string_view text) {
    return std::ranges::any_of(DecodeUtf8(text), [](char32_t c) {
        const UCharDirection bidiClass = u_charDirection(static_cast<UChar32>(c));
        return bidiClass == U_RIGHT_TO_LEFT || bidiClass == U_RIGHT_TO_LEFT_ARABIC;
    });
}

std::string EscapeTags(std::string_view typed) {
    std::string text;
    for (char c : typed) {
        text += c;
        if (c == '<') text += "\u2060";
    }
    return HasRightToLeftText(typed) ? "\u2068" + text + "\u2069" : text;
}

std::string ToUpperCase(std::string_view text) {
    std::string capitals;
    while (!text.empty()) {
        const bool isTag = text.front() == '<';
        // The next piece is either a single tag or all text before the next tag.
        const std::size_t end = std::min(isTag ? text.find('>') : text.find('<') - 1, text.size() - 1) + 1;
        const std::string_view piece = text.substr(0, end);
        if (isTag)
            capitals += piece;
        else
            icu::UnicodeString::fromUTF8(piece).toUpper(icu::Locale::getRoot()).toUTF8String(capitals);
        text.remove_prefix(end);
    }
    return capitals;
}

}  // namespace engine
