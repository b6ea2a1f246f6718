#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {

// Breaks text into lines and returns them, each followed by "|". `letters` is the maximum width, as a
// multiple of the width of "一".
std::string BreakLines(std::string_view text, float letters) {
    TextLayout layout(text, {Font::Default(), 10}, letters * 10);
    std::string lines;
    for (const auto& line : layout.Lines())
        lines += std::string(text.substr(line.firstByte, line.endByte - line.firstByte)) + "|";
    return lines;
}

TEST(TextLayout, BreaksLinesWhereTheLanguageAllows) {
    struct Case {
        const char* text;
        float width;
        const char* lines;
    };
    const Case cases[] = {
        {"", 5, "|"},
        {"ab\n\ncd", 5, "ab||cd|"},
        {"run to the ball", 4, "run to |the ball|"},
        {"run   ", 1.7f, "run   |"},  // trailing spaces may exceed the width
        {"well-known", 3.2f, "well-|known|"},
        {"wwwwwwwwww", 3.5f, "wwww|wwww|ww|"},
        {"試合終了。次へ", 4, "試合終|了。次へ|"},  // a line can't begin with a full stop
        {"試合（終了）", 3, "試合|（終|了）|"},
        {"goal決勝点", 3.5f, "goal決|勝点|"},
        {"最後のゴール", 5, "最後の|ゴール|"},  // katakana words aren't broken
        {"a\u00a0b c", 1.5f, "a\u00a0b |c|"},
        {"but et but !", 3.7f, "but et |but !|"},  // a French exclamation mark stays with its word
        {"ท่าเรือสามัคคี", 4, "ท่าเรือ|สามัคคี|"},         // Thai has no spaces between words
        {"⚽🔥👨‍👩‍👧👍🏽", 2.6f, "⚽🔥|👨‍👩‍👧👍🏽|"},
    };
    for (const Case& c : cases) EXPECT_EQ(BreakLines(c.text, c.width), c.lines) << c.text;
}

TEST(TextLayout, ParsesOnlyColourTags) {
    auto colors = [](std::string_view text, bool tags = true) {
        TextLayout layout(text, {Font::Default(), 10, 1, tags});
        std::string found;
        for (const auto& letter : layout.Glyphs())
            found += !letter.color ? "-" : letter.color->r > 0.9f ? "r" : letter.color->b > 0.9f ? "b" : "?";
        return found;
    };
    EXPECT_EQ(colors("a<color=#ff0000>b<color=blue>c</color>d</color>e"), "-rbr-");
    EXPECT_EQ(colors("a<color=#ff0000ff>b"), "-r");
    EXPECT_EQ(colors("<color=nonsense>b</color>"), std::string(25, '-'));
    EXPECT_EQ(colors("<b>1<2"), "------");
    EXPECT_EQ(colors("<color=red>b", false), std::string(12, '-'));
    EXPECT_EQ(colors(EscapeTags("<color=red>b</color>")), std::string(20, '-'));
    EXPECT_EQ(ToUpperCase("ein <color=red>größter</color> tag 東"), "EIN <color=red>GRÖSSTER</color> TAG 東");
}

TEST(TextLayout, FindsTheLargestFittingSize) {
    TextStyle style{Font::Default(), 10, 1};
    float line = style.font->LineHeight();
    // At the maximum font size, the text fits on two lines.
    EXPECT_EQ(TextLayout::FittingSize("一二三四", style, 80, 80 * line, true, 10, 40), 40);
    EXPECT_EQ(TextLayout::FittingSize("一二三四", style, 80, 25 * line, false, 10, 40), 20);
    EXPECT_EQ(TextLayout::FittingSize("一二三四", style, 80, 10, true, 10, 40), 10);
    EXPECT_EQ(TextLayout::FittingSize("", style, 80, 100, true, 10, 40), 40);
}

// If a font lacks a character, its glyph is taken from a fallback font. The fallback fonts also cover
// languages that only occur in text typed by players.
TEST(TextLayout, FallbackFontsCoverAllLanguages) {
    FontRef latin = Font::Named("OpenSansCondBold");
    EXPECT_EQ(latin->Find('A').font, latin.get());
    for (char32_t letter : U"試还邊ñßœ★→Łźőїнنתทनবთ🔥♛𝕱") {
        if (letter) {
            EXPECT_NE(latin->Find(letter).index, 0u) << std::uint32_t(letter);
        }
    }
}

// The same code point has different glyphs in Japan, China, Taiwan and Hong Kong.
TEST(TextLayout, SharedChineseCharactersUseRegionalGlyphs) {
    FontRef latin = Font::Named("OpenSansCondBold");
    std::set<std::pair<unsigned, unsigned>> numbers;
    for (Font::CjkRegion region : {Font::CjkRegion::China, Font::CjkRegion::Taiwan, Font::CjkRegion::HongKong,
                                   Font::CjkRegion::Japan}) {
        Font::SetCjkRegion(region);
        numbers.emplace(latin->Find(U'直').index, latin->Find(U'骨').index);
        EXPECT_EQ(latin->Find(U'直').index, Font::Default()->Find(U'直').index);
    }
    EXPECT_EQ(numbers.size(), 4u);
}

// Arabic letters are joined and run from right to left. An Arabic name doesn't change the direction of the
// surrounding sentence.
TEST(TextLayout, ArabicNamesRunFromRightToLeft) {
    const std::string name = "نادي", sentence = EscapeTags(name) + " 3 : 1";
    TextLayout layout(sentence, {Font::Default(), 10});
    float before = 1e9f, end = 0;
    for (const auto& letter : layout.Glyphs()) {
        if (letter.bidiLevel % 2 == 1 && letter.glyph.advance > 0) {
            EXPECT_LT(letter.x, before);
            before = letter.x;
            end = std::max(end, letter.x);
        } else if (sentence[letter.byteOffset] > ' ') {
            EXPECT_GT(letter.x, end) << sentence[letter.byteOffset];
            end = letter.x;
        }
    }
    EXPECT_NEAR(before, 0, 0.01f);
    TextLayout isolated("ن", {Font::Default(), 10}), joined(name, {Font::Default(), 10});
    EXPECT_NE(joined.Glyphs()[0].glyph.index, isolated.Glyphs()[0].glyph.index);
}

// Phones add a variation selector after some characters to request a coloured glyph.
TEST(TextLayout, VariationSelectorsHaveNoGlyph) {
    TextLayout layout("★\ufe0fa", {Font::Default(), 10});
    EXPECT_EQ(layout.Glyphs().size(), 2u);
}

// Emojis are only combined into one glyph if the invisible joiners between them come from the same font. The
// font of "ő" also contains joiners, but these mustn't be used.
TEST(TextLayout, AnEmojiSequenceInAWordHasOneGlyph) {
    TextLayout layout("ő👨‍👩‍👧", {Font::Default(), 10});
    EXPECT_EQ(layout.Glyphs().size(), 2u);
}

TEST(TextLayout, AcceptsInvalidUtf8) {
    for (std::string_view text : {"\xff\xfe", "\xe3\x81", "a\x80", "\xf0\x9f\x98", "\xc3"})
        EXPECT_GE(TextLayout(text, {Font::Default(), 10}, 5).Lines().size(), 1u);
}

}  // namespace
