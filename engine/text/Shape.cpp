#include "engine/text/Shape.h"

#include <hb.h>
#include <unicode/brkiter.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <memory>

#include "engine/text/LineBreaks.h"

namespace engine {
namespace {

using BreakIteratorPtr = std::unique_ptr<icu::BreakIterator>;

BreakIteratorPtr CreateIterator(icu::BreakIterator* (*create)(const icu::Locale&, UErrorCode&)) {
    UErrorCode error = U_ZERO_ERROR;
    return BreakIteratorPtr(create(icu::Locale::getRoot(), error));
}

// Creating a break iterator is slow, so one of each kind is kept and reused.
icu::BreakIterator& GraphemeIterator() {
    static const BreakIteratorPtr iterator = CreateIterator(icu::BreakIterator::createCharacterInstance);
    return *iterator;
}
icu::BreakIterator& LineBreakIterator() {
    static const BreakIteratorPtr iterator = CreateIterator(icu::BreakIterator::createLineInstance);
    return *iterator;
}

// Returns true for characters of Thai and similar scripts, which have no spaces between words. A dictionary
// is needed to find the word boundaries.
bool NeedsDictionary(char32_t c) {
    return u_getIntPropertyValue(static_cast<UChar32>(c), UCHAR_LINE_BREAK) == U_LB_COMPLEX_CONTEXT;
}

// ICU's analysis of a string: writing direction, graphemes and line breaks. Positions are code point indices,
// which this class converts to ICU's UTF-16 offsets.
class Analysis {
public:
    explicit Analysis(std::u32string_view text) : text(text) {
        int unit = 0;
        for (char32_t c : text) {
            units.push_back(unit);
            unit += U16_LENGTH(c);
        }
        utf16 = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()),
                                              static_cast<int>(text.size()));
        UErrorCode error = U_ZERO_ERROR;
        ubidi_setPara(bidi.get(), utf16.getBuffer(), utf16.length(), UBIDI_DEFAULT_LTR, nullptr, &error);
        GraphemeIterator().setText(utf16);
        if (std::ranges::any_of(text, NeedsDictionary)) LineBreakIterator().setText(utf16);
    }
    std::uint8_t BidiLevel(std::size_t at) const { return ubidi_getLevelAt(bidi.get(), units[at]); }
    // Returns the end of the grapheme that begins at the code point `at`.
    std::size_t GraphemeEnd(std::size_t at) const {
        for (++at; at < text.size() && !GraphemeIterator().isBoundary(units[at]);) ++at;
        return at;
    }
    bool MayBreakBefore(std::size_t at) const {
        if (at == 0) return false;
        return NeedsDictionary(text[at - 1]) && NeedsDictionary(text[at])
                   ? LineBreakIterator().isBoundary(units[at])
                   : MayBreakBetween(text[at - 1], text[at]);
    }

private:
    std::u32string_view text;
    std::vector<int> units;  // UTF-16 offset of each code point
    icu::UnicodeString utf16;
    std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi{ubidi_open(), ubidi_close};
};

// Returns a font for each code point. Each grapheme gets the first font that has all of its code points. If
// one grapheme of a word gets the word fallback font (see Font::IsWordFallback), the rest of the word uses
// that font too, except for characters that the font lacks.
std::vector<const Font*> FontsOf(std::u32string_view text, const Analysis& analysis, const Font& font) {
    std::vector<const Font*> fonts(text.size());
    for (std::size_t from = 0, to; from < text.size(); from = to) {
        to = analysis.GraphemeEnd(from);
        std::fill(&fonts[from], &fonts[0] + to, font.FallbackFor(text.substr(from, to - from)));
    }
    for (std::size_t from = 0, to; from < text.size(); from = to + 1) {
        for (to = from; to < text.size() && !IsSpace(text[to]);) ++to;
        const auto end = fonts.begin() + to;
        const auto found =
            std::find_if(fonts.begin() + from, end, [](auto* f) { return f->IsWordFallback(); });
        if (found == end) continue;
        const Font* wordFont = *found;
        for (std::size_t next; from < to; from = next) {
            next = analysis.GraphemeEnd(from);
            if (std::ranges::all_of(text.substr(from, next - from),
                                    [wordFont](char32_t c) { return wordFont->Has(c); }))
                std::fill(&fonts[from], &fonts[0] + next, wordFont);
        }
    }
    return fonts;
}

icu::BreakIterator& GraphemesOf(std::string_view text) {
    UErrorCode error = U_ZERO_ERROR;
    UText* utf8 = utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &error);
    GraphemeIterator().setText(utf8, error);
    utext_close(utf8);
    return GraphemeIterator();
}

}  // namespace

std::vector<ShapedGlyph> Shape(std::u32string_view text, const Font& font) {
    const Analysis analysis(text);
    const std::vector<const Font*> fonts = FontsOf(text, analysis, font);
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(),
                                                                            hb_buffer_destroy);
    std::vector<ShapedGlyph> shaped;
    for (std::size_t from = 0, to; from < text.size(); from = to) {
        const std::uint8_t bidiLevel = analysis.BidiLevel(from);
        for (to = from + 1;
             to < text.size() && fonts[to] == fonts[from] && analysis.BidiLevel(to) == bidiLevel;)
            ++to;
        hb_buffer_clear_contents(buffer.get());
        hb_buffer_add_utf32(buffer.get(), reinterpret_cast<const std::uint32_t*>(text.data()),
                            static_cast<int>(text.size()), static_cast<unsigned>(from),
                            static_cast<int>(to - from));
        hb_buffer_set_direction(buffer.get(), bidiLevel % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_guess_segment_properties(buffer.get());
        hb_font_t* shaper = fonts[from]->Shaper();
        hb_shape(shaper, buffer.get(), nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &count);
        const float em = static_cast<float>(hb_face_get_upem(hb_font_get_face(shaper)));
        for (unsigned k = 0; k < count; ++k) {
            // HarfBuzz returns glyphs from left to right, so the order is reversed for right-to-left text.
            const unsigned i = bidiLevel % 2 ? count - 1 - k : k;
            const std::uint32_t at = glyphs[i].cluster;
            const bool isClusterStart = shaped.empty() || shaped.back().at != at;
            shaped.push_back({{fonts[from], glyphs[i].codepoint, positions[i].x_advance / em},
                              at,
                              glm::vec2(positions[i].x_offset, positions[i].y_offset) / em,
                              bidiLevel,
                              isClusterStart && analysis.MayBreakBefore(at)});
        }
    }
    return shaped;
}

std::size_t NextGraphemeBoundary(std::string_view text, std::size_t at) {
    const int found = GraphemesOf(text).following(static_cast<int>(at));
    return found == icu::BreakIterator::DONE ? text.size() : static_cast<std::size_t>(found);
}

std::size_t PreviousGraphemeBoundary(std::string_view text, std::size_t at) {
    const int found = GraphemesOf(text).preceding(static_cast<int>(at));
    return found == icu::BreakIterator::DONE ? 0 : static_cast<std::size_t>(found);
}

std::vector<int> ToVisualOrder(const std::vector<std::uint8_t>& bidiLevels) {
    std::vector<int> order(bidiLevels.size());
    ubidi_reorderVisual(bidiLevels.data(), static_cast<int>(order.size()), order.data());
    return order;
}

}  // namespace engine
