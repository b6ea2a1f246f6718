#include "engine/text/GlyphCache.h"

#include <ft2build.h>

#include <algorithm>
#include <cstring>
#include <glm/common.hpp>
#include <tuple>
#include FT_FREETYPE_H

namespace engine {
namespace {

constexpr int pageSize = 1024;  // width and height of a page in pixels
constexpr std::size_t maxPages = 6;

struct GlyphKey {
    const Font* font;
    unsigned index;
    int pixelSize;
    bool operator==(const GlyphKey&) const = default;
};
struct GlyphKeyHash {
    std::size_t operator()(const GlyphKey& key) const {
        // The factors are large odd numbers, which spread similar glyphs over the whole range.
        return std::hash<const void*>()(key.font) ^ (key.index * 2654435761u + key.pixelSize * 40503u);
    }
};

// Glyphs are packed in rows, each as high as its tallest glyph.
struct Atlas {
    std::unordered_map<GlyphKey, GlyphCache::Image, GlyphKeyHash> images;
    std::vector<TextureRef> pages;
    // Position of the next glyph on the last page, and the height of its row so far.
    int x = 0, y = 0, rowHeight = 0;

    // Reserves an area for a glyph on the last page, and returns the area's position.
    glm::ivec2 Allocate(int width, int height) {
        if (x + width > pageSize) {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        if (pages.empty() || y + height > pageSize) AddPage();
        rowHeight = std::max(rowHeight, height);
        glm::ivec2 position(x, y);
        x += width;
        return position;
    }

    void AddPage() {
        if (pages.size() == maxPages) {
            pages.clear();
            images.clear();
        }
        Bitmap empty{pageSize, pageSize, std::vector<std::uint8_t>(pageSize * pageSize)};
        pages.push_back(std::make_shared<Texture>("letters", std::move(empty)));
        pages.back()->isCoverage = true;
        x = 0;
        y = 0;
        rowHeight = 0;
    }
};

Atlas& TheAtlas() {
    static Atlas atlas;
    return atlas;
}

// Copies a colour bitmap, which the font library provides in BGRA format.
Bitmap FromBgra(const FT_Bitmap& bitmap) {
    const int width = static_cast<int>(bitmap.width);
    const int height = static_cast<int>(bitmap.rows);
    std::vector<std::uint8_t> pixels;
    pixels.reserve(width * height * 4);
    for (int row = 0; row < height; ++row) {
        const unsigned char* bgra = bitmap.buffer + row * bitmap.pitch;
        for (int column = 0; column < width; ++column) {
            pixels.insert(pixels.end(), {bgra[2], bgra[1], bgra[0], bgra[3]});
            bgra += 4;
        }
    }
    return {.width = width, .height = height, .pixels = std::move(pixels), .isPremultiplied = true};
}

// Emoji are bitmaps of a fixed size. Each gets its own texture, shrunk to the requested size.
GlyphCache::Image RasterizeEmoji(const Font::Glyph& glyph, int pixelSize) {
    FT_Face face = glyph.font->Face();
    if (FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph.index, FT_LOAD_COLOR) != 0) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || bitmap.width == 0) return {};

    Bitmap emoji = FromBgra(bitmap);
    const glm::vec2 originalSize(emoji.width, emoji.height);
    const float scale = static_cast<float>(pixelSize) / face->size->metrics.y_ppem;
    const glm::vec2 size = glm::max(glm::round(originalSize * scale), 1.0f);
    if (scale < 1) emoji.Shrink(static_cast<int>(size.x), static_cast<int>(size.y));

    const glm::vec2 lowerLeft(face->glyph->bitmap_left, face->glyph->bitmap_top - originalSize.y);
    return {
        .page = std::make_shared<Texture>("emoji", std::move(emoji)),
        .uvMin = {0, 1},
        .uvMax = {1, 0},
        .lowerLeft = glm::round(lowerLeft * scale),
        .size = size,
    };
}

// Copies a glyph into a page and marks the pixel rows that have to be uploaded.
void CopyToPage(const FT_Bitmap& glyph, Texture& page, glm::ivec2 position) {
    const int height = static_cast<int>(glyph.rows);
    for (int row = 0; row < height; ++row) {
        std::uint8_t* pageRow = &page.bitmap.pixels[(position.y + row) * pageSize + position.x];
        std::memcpy(pageRow, glyph.buffer + row * glyph.pitch, glyph.width);
    }

    int& firstChangedRow = page.changedRows.x;
    int& changedRowsEnd = page.changedRows.y;
    const bool isFirstChange = changedRowsEnd == 0;
    firstChangedRow = isFirstChange ? position.y : std::min(firstChangedRow, position.y);
    changedRowsEnd = std::max(changedRowsEnd, position.y + height);
    ++page.version;
}

// Rasterizes a glyph and adds it to the atlas. The result has no page if there is nothing to draw.
GlyphCache::Image Rasterize(const Font::Glyph& glyph, int pixelSize, Atlas& atlas) {
    FT_Face face = glyph.font->Face();
    if (!face) return {};
    if (!FT_IS_SCALABLE(face)) return RasterizeEmoji(glyph, pixelSize);
    if (FT_Set_Pixel_Sizes(face, 0, pixelSize) != 0) return {};
    if (FT_Load_Glyph(face, glyph.index, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT) != 0) return {};

    // A transparent border prevents neighbouring glyphs from bleeding into each other when scaled.
    constexpr int border = 1;
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    const glm::ivec2 cellSize = glm::ivec2(bitmap.width, bitmap.rows) + 2 * border;
    if (bitmap.width == 0 || bitmap.rows == 0) return {};
    if (cellSize.x > pageSize || cellSize.y > pageSize) return {};
    const glm::ivec2 cellStart = atlas.Allocate(cellSize.x, cellSize.y);
    const glm::ivec2 cellEnd = cellStart + cellSize;
    CopyToPage(bitmap, *atlas.pages.back(), cellStart + border);

    // In the page, Y points down, so the lower left corner has the larger Y.
    const glm::vec2 lowerLeft(cellStart.x, cellEnd.y);
    const glm::vec2 upperRight(cellEnd.x, cellStart.y);
    const int bottom = face->glyph->bitmap_top - static_cast<int>(bitmap.rows);
    return {
        .page = atlas.pages.back(),
        .uvMin = lowerLeft / float(pageSize),
        .uvMax = upperRight / float(pageSize),
        .lowerLeft = glm::vec2(face->glyph->bitmap_left - border, bottom - border),
        .size = cellSize,
    };
}

}  // namespace

Color GlyphCache::Image::TintFor(Color text) const {
    return page->isCoverage ? text : Color(1, 1, 1, text.a);
}

const GlyphCache::Image& GlyphCache::Find(const Font::Glyph& glyph, int pixelSize) {
    Atlas& atlas = TheAtlas();
    const GlyphKey key{glyph.font, glyph.index, pixelSize};
    auto cached = atlas.images.find(key);
    if (cached != atlas.images.end()) return cached->second;

    // Rasterizing may clear the cache, so the image is added afterwards.
    const Image image = Rasterize(glyph, pixelSize, atlas);
    return atlas.images.emplace(key, image).first->second;
}

}  // namespace engine
