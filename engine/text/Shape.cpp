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
class TextAnalysis {
public:
    explicit TextAnalysis(std::u32string_view text) : text(text) {
        int offset = 0;
        for (char32_t c : text) {
            utf16Offsets.push_back(offset);
            offset += U16_LENGTH(c);
        }
        utf16 = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()),
                                              static_cast<int>(text.size()));

        UErrorCode error = U_ZERO_ERROR;
        ubidi_setPara(bidi.get(), utf16.getBuffer(), utf16.length(), UBIDI_DEFAULT_LTR, nullptr, &error);
        GraphemeIterator().setText(utf16);
        if (std::ranges::any_of(text, NeedsDictionary)) LineBreakIterator().setText(utf16);
    }
    std::uint8_t BidiLevel(std::size_t index) const {
        return ubidi_getLevelAt(bidi.get(), utf16Offsets[index]);
    }
    std::size_t GraphemeEnd(std::size_t graphemeStart) const {
        std::size_t end = graphemeStart + 1;
        while (end < text.size() && !GraphemeIterator().isBoundary(utf16Offsets[end])) ++end;
        return end;
    }
    bool MayBreakBefore(std::size_t index) const {
        if (index == 0) return false;
        const char32_t left = text[index - 1];
        const char32_t right = text[index];
        if (NeedsDictionary(left) && NeedsDictionary(right))
            return LineBreakIterator().isBoundary(utf16Offsets[index]);
        return MayBreakBetween(left, right);
    }

private:
    std::u32string_view text;
    std::vector<int> utf16Offsets;  // offset of each code point in `utf16`
    icu::UnicodeString utf16;
    std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi{ubidi_open(), ubidi_close};
};

// If one grapheme of a word has the word fallback font (see Font::IsWordFallback), the rest of the word gets
// that font too, except for characters that the font lacks.
void MatchFontsInWord(std::size_t wordStart, std::size_t wordEnd, std::u32string_view text,
                      const TextAnalysis& analysis, std::vector<const Font*>& fonts) {
    const auto fontsEnd = fonts.begin() + wordEnd;
    const auto found = std::find_if(fonts.begin() + wordStart, fontsEnd,
                                    [](const Font* font) { return font->IsWordFallback(); });
    if (found == fontsEnd) return;

    const Font* wordFont = *found;
    std::size_t graphemeStart = wordStart;
    while (graphemeStart < wordEnd) {
        const std::size_t graphemeEnd = analysis.GraphemeEnd(graphemeStart);
        const std::u32string_view grapheme = text.substr(graphemeStart, graphemeEnd - graphemeStart);
        if (std::ranges::all_of(grapheme, [wordFont](char32_t c) { return wordFont->Has(c); }))
            std::fill(fonts.begin() + graphemeStart, fonts.begin() + graphemeEnd, wordFont);
        graphemeStart = graphemeEnd;
    }
}

// Returns a font for each code point. Each grapheme gets the first font that has all of its code points, or
// the font of the other letters in its word.
std::vector<const Font*> FontsOf(std::u32string_view text, const TextAnalysis& analysis, const Font& font) {
    std::vector<const Font*> fonts;
    while (fonts.size() < text.size()) {
        const std::size_t start = fonts.size();
        const std::size_t end = analysis.GraphemeEnd(start);
        fonts.insert(fonts.end(), end - start, font.FallbackFor(text.substr(start, end - start)));
    }

    std::size_t wordStart = 0;
    while (wordStart < text.size()) {
        std::size_t wordEnd = wordStart;
        while (wordEnd < text.size() && !IsSpace(text[wordEnd])) ++wordEnd;
        MatchFontsInWord(wordStart, wordEnd, text, analysis, fonts);
        wordStart = wordEnd + 1;
    }
    return fonts;
}

// A part of a text that has a single font and writing direction, so it can be shaped at once.
struct TextRun {
    std::size_t begin, end;  // code point indices
    const Font* font;
    std::uint8_t bidiLevel;

    bool IsRightToLeft() const { return bidiLevel % 2 == 1; }
};

std::vector<TextRun> DivideIntoRuns(std::u32string_view text, const TextAnalysis& analysis,
                                    const Font& font) {
    const std::vector<const Font*> fonts = FontsOf(text, analysis, font);
    std::vector<TextRun> runs;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::uint8_t bidiLevel = analysis.BidiLevel(i);
        const bool continuesRun =
            !runs.empty() && runs.back().font == fonts[i] && runs.back().bidiLevel == bidiLevel;
        if (continuesRun)
            ++runs.back().end;
        else
            runs.push_back({.begin = i, .end = i + 1, .font = fonts[i], .bidiLevel = bidiLevel});
    }
    return runs;
}

// Shapes a run. Afterwards, the buffer contains its glyphs.
void ShapeRun(const TextRun& run, std::u32string_view text, hb_buffer_t* buffer) {
    hb_buffer_clear_contents(buffer);
    // The shape of a letter may depend on its neighbours outside the run, so the buffer needs the whole text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()),
                        static_cast<int>(text.size()), static_cast<unsigned>(run.begin),
                        static_cast<int>(run.end - run.begin));
    hb_buffer_set_direction(buffer, run.IsRightToLeft() ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(run.font->ShapingFont(), buffer, nullptr, 0);
}

icu::BreakIterator& GraphemeBoundaries(std::string_view text) {
    UErrorCode error = U_ZERO_ERROR;
    UText* utf8 = utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &error);
    GraphemeIterator().setText(utf8, error);
    utext_close(utf8);
    return GraphemeIterator();
}

}  // namespace

std::vector<ShapedGlyph> Shape(std::u32string_view text, const Font& font) {
    const TextAnalysis analysis(text);
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(),
                                                                            hb_buffer_destroy);
    std::vector<ShapedGlyph> shaped;
    for (const TextRun& run : DivideIntoRuns(text, analysis, font)) {
        ShapeRun(run, text, buffer.get());
        unsigned glyphCount = 0;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &glyphCount);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &glyphCount);
        const float em = static_cast<float>(hb_face_get_upem(hb_font_get_face(run.font->ShapingFont())));

        for (unsigned k = 0; k < glyphCount; ++k) {
            // HarfBuzz returns glyphs from left to right, so the order is reversed for right-to-left text.
            const unsigned i = run.IsRightToLeft() ? glyphCount - 1 - k : k;
            const hb_glyph_position_t& position = positions[i];
            const std::uint32_t codePointIndex = glyphs[i].cluster;
            const bool isClusterStart = shaped.empty() || shaped.back().codePointIndex != codePointIndex;
            shaped.push_back({
                .glyph = {run.font, glyphs[i].codepoint, position.x_advance / em},
                .codePointIndex = codePointIndex,
                .offset = glm::vec2(position.x_offset, position.y_offset) / em,
                .bidiLevel = run.bidiLevel,
                .mayBreakBefore = isClusterStart && analysis.MayBreakBefore(codePointIndex),
            });
        }
    }
    return shaped;
}

std::size_t NextGraphemeBoundary(std::string_view text, std::size_t byteOffset) {
    const int boundary = GraphemeBoundaries(text).following(static_cast<int>(byteOffset));
    return boundary == icu::BreakIterator::DONE ? text.size() : static_cast<std::size_t>(boundary);
}

std::size_t PreviousGraphemeBoundary(std::string_view text, std::size_t byteOffset) {
    const int boundary = GraphemeBoundaries(text).preceding(static_cast<int>(byteOffset));
    return boundary == icu::BreakIterator::DONE ? 0 : static_cast<std::size_t>(boundary);
}

std::vector<int> ToVisualOrder(const std::vector<std::uint8_t>& bidiLevels) {
    std::vector<int> order(bidiLevels.size());
    ubidi_reorderVisual(bidiLevels.data(), static_cast<int>(order.size()), order.data());
    return order;
}

}  // namespace engine
