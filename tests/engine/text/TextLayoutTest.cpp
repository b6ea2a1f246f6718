#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {

constexpr float fontSize = 10;

TextLayout LayOut(std::string_view text, float maxWidth = TextLayout::unlimitedWidth) {
    return TextLayout(text, {Font::Default(), fontSize}, maxWidth);
}

// Breaks text into lines and returns them, each followed by "|". The maximum width is a multiple of the width
// of "一".
std::string BreakLines(std::string_view text, float maxCharacters) {
    const TextLayout layout = LayOut(text, maxCharacters * fontSize);
    std::string lines;
    for (const auto& line : layout.Lines())
        lines += std::string(text.substr(line.firstByte, line.endByte - line.firstByte)) + "|";
    return lines;
}

TEST(TextLayout, BreaksLinesWhereTheLanguageAllows) {
    struct Case {
        const char* text;
        float maxCharacters;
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
        {"科林·马兰斯", 2.3f, "科|林·|马兰|斯|"},
        {"試合（終了）", 3, "試合|（終|了）|"},
        {"goal決勝点", 3.5f, "goal決|勝点|"},
        {"最後のゴール", 5, "最後の|ゴール|"},  // katakana words aren't broken
        {"a\u00a0b c", 1.5f, "a\u00a0b |c|"},
        {"but et but !", 3.7f, "but et |but !|"},  // a French exclamation mark stays with its word
        {"won 12-11", 3.8f, "won |12-11|"},        // a score isn't a hyphenated word
        {"ท่าเรือสามัคคี", 4, "ท่าเรือ|สามัคคี|"},         // Thai has no spaces between words
        {"⚽🔥👨‍👩‍👧👍🏽", 2.6f, "⚽🔥|👨‍👩‍👧👍🏽|"},
    };
    for (const Case& c : cases) EXPECT_EQ(BreakLines(c.text, c.maxCharacters), c.lines) << c.text;
}

TEST(TextLayout, LettersAreKerned) {
    for (const char* name : {"NotoSansCJK", "OpenSansCondBold"}) {
        auto widthOf = [&](const char* text) { return TextLayout(text, {Font::Named(name), 100}).Width(); };
        EXPECT_LT(widthOf("To"), widthOf("T") + widthOf("o") - 3) << name;
    }
}

TEST(TextLayout, ParsesOnlyColourTags) {
    // Returns the colour of each glyph: r (red), b (blue) or - (none).
    auto colorsOf = [](std::string_view text, bool isRichText = true) {
        TextLayout layout(text, {.font = Font::Default(), .size = fontSize, .isRichText = isRichText});
        std::string colors;
        for (const auto& glyph : layout.Glyphs()) {
            if (!glyph.color)
                colors += '-';
            else if (glyph.color->r > 0.9f)
                colors += 'r';
            else
                colors += glyph.color->b > 0.9f ? 'b' : '?';
        }
        return colors;
    };
    EXPECT_EQ(colorsOf("a<color=#ff0000>b<color=blue>c</color>d</color>e"), "-rbr-");
    EXPECT_EQ(colorsOf("a<color=#ff0000ff>b"), "-r");

    // Invalid, unknown, disabled and escaped tags are displayed as text.
    const std::string invalid = "<color=nonsense>b</color>", unclosed = "<color=red>b",
                      valid = "<color=red>b</color>";
    EXPECT_EQ(colorsOf(invalid), std::string(invalid.size(), '-'));
    EXPECT_EQ(colorsOf("<b>1<2"), "------");
    EXPECT_EQ(colorsOf(unclosed, false), std::string(unclosed.size(), '-'));
    EXPECT_EQ(colorsOf(EscapeTags(valid)), std::string(valid.size(), '-'));

    EXPECT_EQ(ToUpperCase("ein <color=red>größter</color> tag 東"), "EIN <color=red>GRÖSSTER</color> TAG 東");
}

TEST(TextLayout, FindsTheLargestFittingSize) {
    const TextStyle style{Font::Default(), 10, 1};
    const float lineHeight = style.font->LineHeight();  // as a fraction of the font size
    // Returns the largest font size from 10 to 40 at which the text is at most 80 pixels wide.
    auto fit = [&](std::string_view text, float maxHeight, bool wraps) {
        return TextLayout::FittingSize(text, style, 80, maxHeight, wraps, 10, 40);
    };
    EXPECT_EQ(fit("一二三四", 2 * 40 * lineHeight, true), 40);  // two lines of two characters
    EXPECT_EQ(fit("一二三四", 25 * lineHeight, false), 20);     // a single line of four characters
    EXPECT_EQ(fit("一二三四", 10, true), 10);                   // too large at any font size
    EXPECT_EQ(fit("", 100, true), 40);
}

// If a font lacks a character, its glyph is taken from a fallback font. The fallback fonts also cover
// languages that only occur in text typed by players.
TEST(TextLayout, FallbackFontsCoverAllLanguages) {
    FontRef latin = Font::Named("OpenSansCondBold");
    EXPECT_EQ(latin->Find('A').font, latin.get());
    for (char32_t letter : std::u32string_view(U"試还邊ñßœ★→Łźőїнנתทனবთ🔥♛𝕱"))
        EXPECT_NE(latin->Find(letter).index, 0u) << std::uint32_t(letter);
}

// The same code point has different glyphs in Japan, China, Taiwan and Hong Kong.
TEST(TextLayout, SharedChineseCharactersUseRegionalGlyphs) {
    FontRef latin = Font::Named("OpenSansCondBold");
    std::set<std::pair<unsigned, unsigned>> glyphIndices;
    for (Font::CjkRegion region : {Font::CjkRegion::China, Font::CjkRegion::Taiwan, Font::CjkRegion::HongKong,
                                   Font::CjkRegion::Japan}) {
        Font::SetCjkRegion(region);
        glyphIndices.emplace(latin->Find(U'直').index, latin->Find(U'骨').index);
        EXPECT_EQ(latin->Find(U'直').index, Font::Default()->Find(U'直').index);
        EXPECT_EQ(latin->Find(U'直').index, Font::DefaultBold()->Find(U'直').index);
    }
    EXPECT_EQ(glyphIndices.size(), 4u);
}

// Arabic letters are joined and run from right to left. An Arabic name doesn't change the direction of the
// surrounding sentence.
TEST(TextLayout, ArabicNamesRunFromRightToLeft) {
    const std::string name = "نادي", sentence = EscapeTags(name) + " 3 : 1";
    const TextLayout layout = LayOut(sentence);
    float leftmost = 1e9f, rightmost = 0;
    for (const auto& letter : layout.Glyphs()) {
        const auto byte = static_cast<unsigned char>(sentence[letter.byteOffset]);
        const bool isVisibleAscii = byte > ' ' && byte < 0x80;
        if (letter.IsRightToLeft() && letter.glyph.advance > 0) {
            EXPECT_LT(letter.x, leftmost);
            leftmost = letter.x;
            rightmost = std::max(rightmost, letter.x);
        } else if (isVisibleAscii) {
            EXPECT_GT(letter.x, rightmost) << byte;
            rightmost = letter.x;
        }
    }
    EXPECT_NEAR(leftmost, 0, 0.01f);

    // The first letter of the name has another shape than the same letter on its own.
    EXPECT_NE(LayOut(name).Glyphs()[0].glyph.index, LayOut("ن").Glyphs()[0].glyph.index);
}

// Phones add a variation selector after some characters to request a coloured glyph.
TEST(TextLayout, VariationSelectorsHaveNoGlyph) { EXPECT_EQ(LayOut("★\ufe0fa").Glyphs().size(), 2u); }

// Emojis are only combined into one glyph if the invisible joiners between them come from the same font. The
// font of "ő" also contains joiners, but these mustn't be used.
TEST(TextLayout, AnEmojiSequenceInAWordHasOneGlyph) {
    EXPECT_EQ(LayOut("ő👨‍👩‍👧").Glyphs().size(), 2u);
}

TEST(TextLayout, AcceptsInvalidUtf8) {
    for (std::string_view text : {"\xff\xfe", "\xe3\x81", "a\x80", "\xf0\x9f\x98", "\xc3"})
        EXPECT_GE(LayOut(text, 5).Lines().size(), 1u) << testing::PrintToString(text);
}

}  // namespace
