#include "engine/text/GlyphCache.h"

#include <ft2build.h>

#include <algorithm>
#include <cstring>
#include <glm/common.hpp>
#include <tuple>
#include FT_FREETYPE_H

namespace engine {
namespace {

constexpr int pageSize = 1024;
constexpr std::size_t maxPages = 6;

struct Key {
    const Font* font;
    unsigned number;
    int size;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    std::size_t operator()(const Key& key) const {
        return std::hash<const void*>()(key.font) ^ (key.number * 2654435761u + key.size * 40503u);
    }
};

// Glyphs are packed in rows, each as high as its tallest glyph.
struct Atlas {
    std::unordered_map<Key, GlyphCache::Bitmap, KeyHash> bitmaps;
    std::vector<TextureRef> textures;
    int x = 0, y = 0, rowHeight = 0;

    glm::ivec2 Allocate(int width, int height) {
        if (x + width > pageSize) {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        if (textures.empty() || y + height > pageSize) AddPage();
        rowHeight = std::max(rowHeight, height);
        glm::ivec2 position(x, y);
        x += width;
        return position;
    }

    void AddPage() {
        if (textures.size() == maxPages) {
            textures.clear();
            bitmaps.clear();
        }
        Bitmap empty{pageSize, pageSize, std::vector<std::uint8_t>(pageSize * pageSize)};
        textures.push_back(std::make_shared<Texture>("letters", std::move(empty)));
        textures.back()->isCoverage = true;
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
GlyphCache::Bitmap DrawEmoji(const Font::Glyph& glyph, int pixelSize) {
    FT_Face face = glyph.font->Face();
    if (FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph.number, FT_LOAD_COLOR) != 0) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || bitmap.width == 0) return {};

    Bitmap image = FromBgra(bitmap);
    const glm::vec2 bitmapSize(image.width, image.height);
    const float scale = static_cast<float>(pixelSize) / face->size->metrics.y_ppem;
    const glm::vec2 size = glm::max(glm::round(bitmapSize * scale), 1.0f);
    if (scale < 1) image.Shrink(static_cast<int>(size.x), static_cast<int>(size.y));

    const glm::vec2 min(face->glyph->bitmap_left, face->glyph->bitmap_top - bitmapSize.y);
    return {
        .page = std::make_shared<Texture>("emoji", std::move(image)),
        .uvMin = {0, 1},
        .uvMax = {1, 0},
        .min = glm::round(min * scale),
        .size = size,
    };
}

// Copies a glyph into a page and marks the pixel rows that have to be uploaded.
void CopyToPage(const FT_Bitmap& glyph, Texture& page, glm::ivec2 position) {
    const int height = static_cast<int>(glyph.rows);
    for (int row = 0; row < height; ++row) {
        std::uint8_t* to = &page.bitmap.pixels[(position.y + row) * pageSize + position.x];
        std::memcpy(to, glyph.buffer + row * glyph.pitch, glyph.width);
    }

    glm::ivec2& changedRows = page.changedRows;
    const bool isFirstChange = changedRows.y == 0;
    changedRows.x = isFirstChange ? position.y : std::min(changedRows.x, position.y);
    changedRows.y = std::max(changedRows.y, position.y + height);
    ++page.version;
}

GlyphCache::Bitmap Draw(Atlas& atlas, const Font::Glyph& glyph, int pixelSize) {
    FT_Face face = glyph.font->Face();
    if (!face) return {};
    if (!FT_IS_SCALABLE(face)) return DrawEmoji(glyph, pixelSize);
    if (FT_Set_Pixel_Sizes(face, 0, pixelSize) != 0) return {};
    if (FT_Load_Glyph(face, glyph.number, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT) != 0) return {};

    // A transparent border prevents neighbouring glyphs from bleeding into each other when scaled.
    constexpr int border = 1;
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    const glm::ivec2 cellSize = glm::ivec2(bitmap.width, bitmap.rows) + 2 * border;
    if (bitmap.width == 0 || bitmap.rows == 0) return {};
    if (cellSize.x > pageSize || cellSize.y > pageSize) return {};
    const glm::ivec2 cell = atlas.Allocate(cellSize.x, cellSize.y);
    CopyToPage(bitmap, *atlas.textures.back(), cell + border);

    // In the page, Y points down, so the lower left corner has the larger Y.
    const glm::vec2 lowerLeft(cell.x, cell.y + cellSize.y);
    const glm::vec2 upperRight(cell.x + cellSize.x, cell.y);
    const int bottom = face->glyph->bitmap_top - static_cast<int>(bitmap.rows);
    return {
        .page = atlas.textures.back(),
        .uvMin = lowerLeft / float(pageSize),
        .uvMax = upperRight / float(pageSize),
        .min = glm::vec2(face->glyph->bitmap_left - border, bottom - border),
        .size = cellSize,
    };
}

}  // namespace

Color GlyphCache::Bitmap::TintFor(Color text) const {
    return page->isCoverage ? text : Color(1, 1, 1, text.a);
}

const GlyphCache::Bitmap& GlyphCache::Find(const Font::Glyph& glyph, int pixelSize) {
    Atlas& atlas = TheAtlas();
    const Key key{glyph.font, glyph.number, pixelSize};
    auto found = atlas.bitmaps.find(key);
    if (found != atlas.bitmaps.end()) return found->second;

    // Drawing may clear the cache, so the bitmap is added afterwards.
    const Bitmap bitmap = Draw(atlas, glyph, pixelSize);
    return atlas.bitmaps.emplace(key, bitmap).first->second;
}

}  // namespace engine
