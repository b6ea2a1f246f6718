#include "engine/text/GlyphCache.h"

#include <gtest/gtest.h>

#include <map>

using namespace engine;

namespace {

// Simulates the copies of the glyph pages on the GPU. After every few glyphs, only the rows that are marked
// as changed are uploaded.
struct GpuCopies {
    std::map<TextureRef, std::vector<std::uint8_t>> copies;

    void Upload(const TextureRef& page) {
        auto [copy, isNew] = copies.try_emplace(page, page->bitmap.pixels);
        glm::ivec2 rows = std::exchange(page->changedRows, glm::ivec2(0)) * page->width;
        const auto& pixels = page->bitmap.pixels;
        if (!isNew)
            std::copy(pixels.begin() + rows.x, pixels.begin() + rows.y, copy->second.begin() + rows.x);
    }
};

TEST(GlyphCache, MarksTheChangedRowsOfItsPages) {
    GpuCopies gpu;
    int size = 11;
    for (char32_t letter = U'一'; letter < U'一' + 400; ++letter) {
        size = 11 + size * 7 % 60;
        const TextureRef& page = GlyphCache::Find(Font::Default()->Find(letter), size).page;
        ASSERT_TRUE(page);
        if (letter % 3 == 0 || !gpu.copies.contains(page)) gpu.Upload(page);
    }
    for (auto& [page, copy] : gpu.copies) {
        gpu.Upload(page);
        EXPECT_TRUE(copy == page->bitmap.pixels);
    }
}

// A text keeps the glyph page that it uses, so its glyphs stay the same even if the cache starts new pages.
TEST(GlyphCache, TextsKeepTheirFullPages) {
    const Font::Glyph& glyph = Font::Default()->Find(U'球');
    GlyphCache::Bitmap shown = GlyphCache::Find(glyph, 50);
    std::vector<std::uint8_t> before = shown.page->bitmap.pixels;
    int redrawnAfter = 0;
    for (char32_t letter = U'一'; redrawnAfter == 0 && letter < U'一' + 8000; ++letter) {
        GlyphCache::Find(Font::Default()->Find(letter), 60);
        if (GlyphCache::Find(glyph, 50).page != shown.page) redrawnAfter = letter - U'一';
    }
    EXPECT_GT(redrawnAfter, 500);
    int row = static_cast<int>(shown.uvMax.y * shown.page->height) + 1;
    int rows = static_cast<int>(shown.size.y) - 2;
    int column = static_cast<int>(shown.uvMin.x * shown.page->width);
    for (int y = row; y < row + rows; ++y)
        for (int x = column; x < column + shown.size.x; ++x)
            ASSERT_EQ(shown.page->bitmap.pixels[y * shown.page->width + x],
                      before[y * shown.page->width + x]);
}

}  // namespace
