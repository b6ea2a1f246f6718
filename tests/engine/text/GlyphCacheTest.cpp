#include "engine/text/GlyphCache.h"

#include <gtest/gtest.h>

#include <map>

using namespace engine;

namespace {

// Simulates the GPU copies of the glyph textures. The first upload copies a whole texture, later ones only
// the rows that are marked as changed.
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

// When all glyph textures are full, the cache creates new ones. Text that is already displayed continues to
// use the old textures, which must not change.
TEST(GlyphCache, OldTexturesDontChange) {
    const Font::Glyph& glyph = Font::Default()->Find(U'球');
    GlyphCache::Image bitmap = GlyphCache::Find(glyph, 50);
    std::vector<std::uint8_t> before = bitmap.page->bitmap.pixels;
    int glyphsUntilNewPage = 0;
    for (char32_t letter = U'一'; glyphsUntilNewPage == 0 && letter < U'一' + 8000; ++letter) {
        GlyphCache::Find(Font::Default()->Find(letter), 60);
        if (GlyphCache::Find(glyph, 50).page != bitmap.page) glyphsUntilNewPage = letter - U'一';
    }
    EXPECT_GT(glyphsUntilNewPage, 500);
    int row = static_cast<int>(bitmap.uvMax.y * bitmap.page->height) + 1;
    int rows = static_cast<int>(bitmap.size.y) - 2;
    int column = static_cast<int>(bitmap.uvMin.x * bitmap.page->width);
    for (int y = row; y < row + rows; ++y)
        for (int x = column; x < column + bitmap.size.x; ++x)
            ASSERT_EQ(bitmap.page->bitmap.pixels[y * bitmap.page->width + x],
                      before[y * bitmap.page->width + x]);
}

}  // namespace
