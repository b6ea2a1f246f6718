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

// Bytes that are no UTF-8 read as the replacement sign.
char32_t TakeLetter(std::string_view text, std::size_t& at) {
    UChar32 letter;
    U8_NEXT_OR_FFFD(text.data(), at, text.size(), letter);
    return static_cast<char32_t>(letter);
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

// Follows colour tags; whatever else stands in angle brackets is text.
class ColorTags {
public:
    bool Take(std::string_view text, std::size_t& at) {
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
    std::optional<Color> Now() const { return colors.empty() ? std::nullopt : std::optional(colors.back()); }

private:
    std::vector<Color> colors;
};

// Reads a text letter by letter. Tags are none, but leave their colour.
struct Reader {
    std::string_view text;
    bool readsTags;
    std::size_t next = 0;
    std::uint32_t at = 0;  // where the letter stands
    char32_t letter = 0;
    ColorTags tags{};

    bool Read() {
        while (next < text.size()) {
            if (readsTags && text[next] == '<' && tags.Take(text, next)) continue;
            at = static_cast<std::uint32_t>(next);
            letter = TakeLetter(text, next);
            if (letter != '\r') return true;
        }
        return false;
    }
};

// Asks for another look of the letter before it, as phones write after some signs.
bool ChoosesForm(char32_t c) { return c >= 0xfe00 && c < 0xfe10; }

}  // namespace

// Lays letter after letter and goes back to the last place that allows a break when the line is full.
struct TextLayout::Breaker {
    TextLayout& layout;
    float maxWidth;
    std::size_t lineStart = 0, breakAt = 0, newest = 0;
    std::uint32_t lineFrom = 0;
    float x = 0, inkEnd = 0, inkAtBreak = 0;

    void EndLine(std::size_t letter, std::uint32_t to, float width) {
        layout.lines.push_back(
            {static_cast<std::uint32_t>(lineStart), static_cast<std::uint32_t>(letter), lineFrom, to, width});
        lineStart = letter;
        lineFrom = to;
        float shift = letter < layout.letters.size() ? layout.letters[letter].x : x;
        for (std::size_t i = letter; i < layout.letters.size(); ++i) layout.letters[i].x -= shift;
        x -= shift;
        inkEnd = std::max(0.0f, inkEnd - shift);
        breakAt = lineStart;
    }

    void EndParagraph(std::uint32_t to, std::size_t next) {
        EndLine(layout.letters.size(), to, inkEnd);
        lineFrom = static_cast<std::uint32_t>(next);
        x = inkEnd = 0;
    }

    // Those of the same place in the text stay together.
    void Add(const Letter& letter, float width, bool isSpace, bool mayBreakBefore) {
        if (mayBreakBefore) breakAt = layout.letters.size(), inkAtBreak = inkEnd;
        if (layout.letters.empty() || layout.letters.back().at != letter.at) newest = layout.letters.size();
        layout.letters.push_back(letter);
        layout.letters.back().x = x;
        x += width;
        if (isSpace) return;
        inkEnd = x;
        while (inkEnd > maxWidth + 0.01f && newest > lineStart) {
            if (breakAt > lineStart) {
                EndLine(breakAt, layout.letters[breakAt].at, inkAtBreak);
            } else {
                layout.breaksWords = true;
                EndLine(newest, letter.at, layout.letters[newest].x);
            }
        }
    }
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style, float maxWidth) {
    const Font& font = style.font ? *style.font : *Font::Usual();
    size = style.size;
    lineHeight = font.LineHeight() * style.lineSpacing * style.size;
    baseline = (lineHeight + (font.Ascent() - font.Descent()) * style.size) / 2;
    letters.reserve(text.size());
    if (Lay(text, style, font, maxWidth)) return;
    letters.clear();
    lines.clear();
    breaksWords = false;
    LayShaped(text, style, font, maxWidth);
}

// The quick way, for the languages of the game. Whether it could write all letters.
bool TextLayout::Lay(std::string_view text, const TextStyle& style, const Font& font, float maxWidth) {
    Breaker breaker{*this, maxWidth};
    Reader reader{text, style.readsTags};
    char32_t before = 0;
    Font::Glyph glyphBefore;
    while (reader.Read()) {
        const char32_t c = reader.letter;
        if (c == '\n') {
            breaker.EndParagraph(reader.at, reader.next);
            before = 0, glyphBefore = {};
            continue;
        }
        if (ChoosesForm(c)) continue;
        if (c == 0x2060) {  // joins its neighbours and has no look
            before = 0;
            continue;
        }
        Font::Glyph glyph = c == 0x200b ? Font::Glyph{} : font.Find(c == '\t' || c == 0xa0 ? U' ' : c);
        if (glyph.font && !glyph.font->IsOfTheGame()) return false;
        if (before) breaker.x += font.Kerning(glyphBefore, glyph) * style.size;
        breaker.Add({glyph, reader.at, 0, reader.tags.Now()}, glyph.advance * style.size, IsSpace(c),
                    before && MayBreakBetween(before, c));
        before = c, glyphBefore = glyph;
    }
    breaker.EndParagraph(static_cast<std::uint32_t>(text.size()), text.size());
    return true;
}

void TextLayout::LayShaped(std::string_view text, const TextStyle& style, const Font& font, float maxWidth) {
    Breaker breaker{*this, maxWidth};
    Reader reader{text, style.readsTags};
    for (bool isMore = true; isMore;) {
        std::u32string paragraph;
        std::vector<std::pair<std::uint32_t, std::optional<Color>>> sources;
        while ((isMore = reader.Read()) && reader.letter != '\n') {
            paragraph += reader.letter == '\t' ? U' ' : reader.letter;
            sources.emplace_back(reader.at, reader.tags.Now());
        }
        for (const ShapedLetter& letter : Shape(paragraph, font)) {
            const auto& [at, color] = sources[letter.at];
            breaker.Add({letter.glyph, at, 0, color, letter.shift * size, letter.direction},
                        letter.glyph.advance * size, IsSpace(paragraph[letter.at]), letter.mayBreakBefore);
        }
        breaker.EndParagraph(isMore ? reader.at : static_cast<std::uint32_t>(text.size()), reader.next);
    }
    for (const Line& line : lines) Order(line);
}

// Puts the letters where they stand when some of the line reads from right to left.
void TextLayout::Order(const Line& line) {
    auto width = [this](const Letter& letter) { return letter.glyph.advance * size; };
    std::size_t end = line.endLetter;
    while (end > line.firstLetter && letters[end - 1].x >= line.width && width(letters[end - 1]) > 0) --end;
    std::vector<std::uint8_t> directions;
    for (std::size_t i = line.firstLetter; i < end; ++i) directions.push_back(letters[i].direction);
    float left = 0, right = 0;
    for (int i : OrderOnLine(directions)) {
        Letter& letter = letters[line.firstLetter + i];
        letter.x = std::exchange(right, right + width(letter));
    }
    for (; end < line.endLetter; ++end) {  // spaces, beside what is seen
        Letter& space = letters[end];
        if (space.direction % 2 == 1)
            space.x = left -= width(space);
        else
            space.x = std::exchange(right, right + width(space));
    }
}

float TextLayout::CaretAt(std::size_t bytes) const {
    std::size_t end = 0;
    while (end < letters.size() && letters[end].at < bytes) ++end;
    if (letters.empty()) return 0;
    // Behind the letter before it, or before the first one; one letter may consist of several.
    const Letter& beside = letters[end == 0 ? 0 : end - 1];
    const bool isRight = (beside.direction % 2 == 0) == (end > 0);
    float x = beside.x;
    for (const Letter& letter : letters) {
        if (letter.at != beside.at) continue;
        x = isRight ? std::max(x, letter.x + letter.glyph.advance * size) : std::min(x, letter.x);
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
        TextLayout layout(text, style, wraps ? width : noLimit);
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

std::u32string LettersOf(std::string_view text) {
    std::u32string letters;
    for (std::size_t at = 0; at < text.size();) letters += TakeLetter(text, at);
    return letters;
}

bool ReadsLeftwards(std::string_view text) {
    return std::ranges::any_of(LettersOf(text), [](char32_t c) {
        const UCharDirection direction = u_charDirection(static_cast<UChar32>(c));
        return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
    });
}

std::string WithoutTags(std::string_view typed) {
    std::string text;
    for (char c : typed) {
        text += c;
        if (c == '<') text += "\u2060";
    }
    return ReadsLeftwards(typed) ? "\u2068" + text + "\u2069" : text;
}

std::string InCapitals(std::string_view text) {
    std::string capitals;
    while (!text.empty()) {
        const bool isTag = text.front() == '<';
        const std::size_t end =
            std::min(isTag ? text.find('>') : text.find('<') - 1, text.size() - 1) + 1;  // behind it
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
