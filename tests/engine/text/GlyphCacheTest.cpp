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
        const auto& pixels = page->bitmap.pixels;
        auto [copy, isNew] = copies.try_emplace(page, pixels);
        const glm::ivec2 changed = std::exchange(page->changedRows, glm::ivec2(0)) * page->width;
        if (isNew) return;
        std::copy(pixels.begin() + changed.x, pixels.begin() + changed.y, copy->second.begin() + changed.x);
    }
};

TEST(GlyphCache, MarksTheChangedRowsOfItsPages) {
    // Some pages are uploaded repeatedly while glyphs of different sizes are added to them.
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

TEST(GlyphCache, EmojisKeepTheirColoursAndFitTheLine) {
    const GlyphCache::Image image = GlyphCache::Find(Font::Default()->Find(U'🔥'), 40);
    ASSERT_TRUE(image.page);
    EXPECT_NEAR(image.size.y, 40, 10);
    EXPECT_NEAR(image.lowerLeft.y, -5, 10);
    EXPECT_EQ(image.TintFor(Color(0, 0, 0, 0.5f)), Color(1, 1, 1, 0.5f));
}

// When all glyph textures are full, the cache creates new ones. Text that is already displayed continues to
// use the old textures, which must not change.
TEST(GlyphCache, OldTexturesDontChange) {
    const Font::Glyph& glyph = Font::Default()->Find(U'球');
    const GlyphCache::Image image = GlyphCache::Find(glyph, 50);
    const std::vector<std::uint8_t> pixelsBefore = image.page->bitmap.pixels;

    // Add other glyphs until the cache moves the first one to a new page.
    int glyphsUntilNewPage = 0;
    for (char32_t letter = U'一'; glyphsUntilNewPage == 0 && letter < U'一' + 8000; ++letter) {
        GlyphCache::Find(Font::Default()->Find(letter), 60);
        if (GlyphCache::Find(glyph, 50).page != image.page) glyphsUntilNewPage = letter - U'一';
    }
    EXPECT_GT(glyphsUntilNewPage, 500);

    // Compare the area of the glyph on the old page, except for its upper and lower edge.
    const int pageWidth = image.page->width;
    const int left = static_cast<int>(image.uvMin.x * pageWidth);
    const int top = static_cast<int>(image.uvMax.y * image.page->height) + 1;
    const int rowCount = static_cast<int>(image.size.y) - 2;
    for (int y = top; y < top + rowCount; ++y)
        for (int x = left; x < left + image.size.x; ++x)
            ASSERT_EQ(image.page->bitmap.pixels[y * pageWidth + x], pixelsBefore[y * pageWidth + x]);
}

}  // namespace
