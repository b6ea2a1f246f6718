#include "engine/text/GlyphCache.h"

#include <gtest/gtest.h>

#include <map>

using namespace engine;

namespace {

// What the card knows of the pages when it takes only the rows told to have changed, every few letters.
struct Card {
    std::map<TextureRef, std::vector<std::uint8_t>> copies;

    void Take(const TextureRef& page) {
        auto [copy, isNew] = copies.try_emplace(page, page->picture.pixels);
        glm::ivec2 rows = std::exchange(page->changedRows, glm::ivec2(0)) * page->width;
        const auto& pixels = page->picture.pixels;
        if (!isNew)
            std::copy(pixels.begin() + rows.x, pixels.begin() + rows.y, copy->second.begin() + rows.x);
    }
};

TEST(GlyphCache, TellsWhichRowsOfItsPagesChanged) {
    Card card;
    int size = 11;
    for (char32_t letter = U'一'; letter < U'一' + 400; ++letter) {
        size = 11 + size * 7 % 60;
        const TextureRef& page = GlyphCache::Find(Font::Usual()->Find(letter), size).page;
        ASSERT_TRUE(page);
        if (letter % 3 == 0 || !card.copies.contains(page)) card.Take(page);
    }
    for (auto& [page, copy] : card.copies) {
        card.Take(page);
        EXPECT_TRUE(copy == page->picture.pixels);
    }
}

// Texts keep the pages that they show: letters stay what they are however many come after them.
TEST(GlyphCache, FullPagesStayWithTheirTexts) {
    const Font::Glyph& glyph = Font::Usual()->Find(U'球');
    GlyphCache::Picture shown = GlyphCache::Find(glyph, 50);
    std::vector<std::uint8_t> before = shown.page->picture.pixels;
    int redrawnAfter = 0;
    for (char32_t letter = U'一'; redrawnAfter == 0 && letter < U'一' + 8000; ++letter) {
        GlyphCache::Find(Font::Usual()->Find(letter), 60);
        if (GlyphCache::Find(glyph, 50).page != shown.page) redrawnAfter = letter - U'一';
    }
    EXPECT_GT(redrawnAfter, 500);
    int row = static_cast<int>(shown.uvMax.y * shown.page->height) + 1;
    int rows = static_cast<int>(shown.size.y) - 2;
    int column = static_cast<int>(shown.uvMin.x * shown.page->width);
    for (int y = row; y < row + rows; ++y)
        for (int x = column; x < column + shown.size.x; ++x)
            ASSERT_EQ(shown.page->picture.pixels[y * shown.page->width + x],
                      before[y * shown.page->width + x]);
}

}  // namespace
