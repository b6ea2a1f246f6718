// Measures text layout (a label, an Arabic name and a paragraph), fitting text into a box, and rasterizing
// glyphs that aren't cached. The baseline, FontLookupsOnly, only looks up the glyph indices of the label.
#include <benchmark/benchmark.h>
#include <ft2build.h>

#include "engine/text/GlyphCache.h"
#include "engine/text/TextLayout.h"
#include FT_FREETYPE_H

using namespace engine;

namespace {

constexpr std::string_view label = "Run to the last line";
constexpr std::string_view paragraph =
    "試合はまだ終わっていない。最後の一秒まで走れ！<color=#F9BC30>11人</color>の仲間と、ひとつのボール。"
    "Eleven friends, one ball and ninety minutes under the floodlights: run to the last second!";

void FontLookupsOnly(benchmark::State& state) {
    FT_Face face = Font::Named("OpenSansCondBold")->Face();
    for (auto _ : state)
        for (char letter : label) benchmark::DoNotOptimize(FT_Get_Char_Index(face, letter));
}
BENCHMARK(FontLookupsOnly);

void Label(benchmark::State& state) {
    TextStyle style{Font::Named("OpenSansCondBold"), 24};
    for (auto _ : state) {
        TextLayout layout(label, style, 300);
        for (const auto& letter : layout.Glyphs())
            benchmark::DoNotOptimize(GlyphCache::Find(letter.glyph, 24).page.get());
    }
}
BENCHMARK(Label);

void ArabicName(benchmark::State& state) {
    TextStyle style{Font::Default(), 24};
    for (auto _ : state) benchmark::DoNotOptimize(TextLayout("نادي الميناء", style, 300).Lines().size());
}
BENCHMARK(ArabicName);

void Paragraph(benchmark::State& state) {
    TextStyle style{Font::Default(), 24};
    for (auto _ : state) benchmark::DoNotOptimize(TextLayout(paragraph, style, 300).Lines().size());
}
BENCHMARK(Paragraph);

void FittingSize(benchmark::State& state) {
    TextStyle style{Font::Default(), 40};
    for (auto _ : state)
        benchmark::DoNotOptimize(TextLayout::FittingSize(paragraph, style, 300, 120, true, 8, 40));
}
BENCHMARK(FittingSize);

void UncachedGlyph(benchmark::State& state) {
    int count = 0;  // number of rasterized glyphs; each character is rasterized in ten sizes
    for (auto _ : state) {
        char32_t letter = U'一' + count / 10 % 20000;
        benchmark::DoNotOptimize(GlyphCache::Find(Font::Default()->Find(letter), 20 + count % 10).page.get());
        ++count;
    }
}
BENCHMARK(UncachedGlyph);

}  // namespace
