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

using Breaks = std::unique_ptr<icu::BreakIterator>;

Breaks Make(icu::BreakIterator* (*make)(const icu::Locale&, UErrorCode&)) {
    UErrorCode error = U_ZERO_ERROR;
    return Breaks(make(icu::Locale::getRoot(), error));
}

// They take long to make, so each is kept for all texts.
icu::BreakIterator& Signs() {
    static const Breaks signs = Make(icu::BreakIterator::createCharacterInstance);
    return *signs;
}
icu::BreakIterator& Words() {
    static const Breaks words = Make(icu::BreakIterator::createLineInstance);
    return *words;
}

// Thai and its neighbours write no spaces: a dictionary knows where their words end.
bool NeedsDictionary(char32_t c) {
    return u_getIntPropertyValue(static_cast<UChar32>(c), UCHAR_LINE_BREAK) == U_LB_COMPLEX_CONTEXT;
}

// What ICU knows of a text. It counts in units of UTF-16.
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
        Signs().setText(utf16);
        if (std::ranges::any_of(text, NeedsDictionary)) Words().setText(utf16);
    }
    std::uint8_t Direction(std::size_t at) const { return ubidi_getLevelAt(bidi.get(), units[at]); }
    bool BeginsSign(std::size_t at) const { return Signs().isBoundary(units[at]); }
    bool MayBreakBefore(std::size_t at) const {
        if (at == 0) return false;
        return NeedsDictionary(text[at - 1]) && NeedsDictionary(text[at])
                   ? Words().isBoundary(units[at])
                   : MayBreakBetween(text[at - 1], text[at]);
    }

private:
    std::u32string_view text;
    std::vector<int> units;
    icu::UnicodeString utf16;
    std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi{ubidi_open(), ubidi_close};
};

// One for each letter; signs of several letters have theirs from one font.
std::vector<const Font*> FontsOf(std::u32string_view text, const Analysis& known, const Font& font) {
    std::vector<const Font*> fonts(text.size());
    for (std::size_t from = 0, to; from < text.size(); from = to) {
        for (to = from + 1; to < text.size() && !known.BeginsSign(to);) ++to;
        std::fill(&fonts[from], &fonts[0] + to, font.FirstWith(text.substr(from, to - from)));
    }
    for (std::size_t from = 0, to; from < text.size(); from = to + 1) {
        for (to = from; to < text.size() && !IsSpace(text[to]);) ++to;
        const auto end = fonts.begin() + to;
        const auto whole =
            std::find_if(fonts.begin() + from, end, [](auto* f) { return f->BringsWholeWords(); });
        if (whole == end) continue;
        for (const Font* all = *whole; from < to; ++from)
            if (all->Has(text[from])) fonts[from] = all;
    }
    return fonts;
}

icu::BreakIterator& SignsOf(std::string_view text) {
    UErrorCode error = U_ZERO_ERROR;
    UText* utf8 = utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &error);
    Signs().setText(utf8, error);
    utext_close(utf8);
    return Signs();
}

}  // namespace

std::vector<ShapedLetter> Shape(std::u32string_view text, const Font& font) {
    const Analysis known(text);
    const std::vector<const Font*> fonts = FontsOf(text, known, font);
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(),
                                                                            hb_buffer_destroy);
    std::vector<ShapedLetter> shaped;
    for (std::size_t from = 0, to; from < text.size(); from = to) {
        const std::uint8_t direction = known.Direction(from);
        for (to = from + 1; to < text.size() && fonts[to] == fonts[from] && known.Direction(to) == direction;)
            ++to;
        hb_buffer_clear_contents(buffer.get());
        hb_buffer_add_utf32(buffer.get(), reinterpret_cast<const std::uint32_t*>(text.data()),
                            static_cast<int>(text.size()), static_cast<unsigned>(from),
                            static_cast<int>(to - from));
        hb_buffer_set_direction(buffer.get(), direction % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_guess_segment_properties(buffer.get());
        hb_font_t* shaper = fonts[from]->Shaper();
        hb_shape(shaper, buffer.get(), nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), &count);
        const float em = static_cast<float>(hb_face_get_upem(hb_font_get_face(shaper)));
        for (unsigned k = 0; k < count; ++k) {
            const unsigned i = direction % 2 ? count - 1 - k : k;  // they come from left to right
            const std::uint32_t at = glyphs[i].cluster;
            const bool isNew = shaped.empty() || shaped.back().at != at;
            shaped.push_back({{fonts[from], glyphs[i].codepoint, places[i].x_advance / em},
                              at,
                              glm::vec2(places[i].x_offset, places[i].y_offset) / em,
                              direction,
                              isNew && known.MayBreakBefore(at)});
        }
    }
    return shaped;
}

std::size_t SignAfter(std::string_view text, std::size_t at) {
    const int found = SignsOf(text).following(static_cast<int>(at));
    return found == icu::BreakIterator::DONE ? text.size() : static_cast<std::size_t>(found);
}

std::size_t SignBefore(std::string_view text, std::size_t at) {
    const int found = SignsOf(text).preceding(static_cast<int>(at));
    return found == icu::BreakIterator::DONE ? 0 : static_cast<std::size_t>(found);
}

std::vector<int> OrderOnLine(const std::vector<std::uint8_t>& directions) {
    std::vector<int> order(directions.size());
    ubidi_reorderVisual(directions.data(), static_cast<int>(order.size()), order.data());
    return order;
}

}  // namespace engine
