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
        x = y = rowHeight = 0;
    }
};

Atlas& TheAtlas() {
    static Atlas atlas;
    return atlas;
}

// Emoji are bitmaps of a fixed size. Each gets its own texture, shrunk to the requested size.
GlyphCache::Bitmap DrawEmoji(const Font::Glyph& glyph, int pixelSize) {
    FT_Face face = glyph.font->Face();
    if (FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph.number, FT_LOAD_COLOR) != 0) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || bitmap.width == 0) return {};
    const glm::ivec2 bitmapSize(bitmap.width, bitmap.rows);
    Bitmap image{bitmapSize.x, bitmapSize.y, std::vector<std::uint8_t>(bitmapSize.x * bitmapSize.y * 4),
                 true};
    for (int i = 0; i < bitmapSize.x * bitmapSize.y; ++i) {
        const unsigned char* from = bitmap.buffer + i / bitmapSize.x * bitmap.pitch + i % bitmapSize.x * 4;
        std::uint8_t* to = &image.pixels[i * 4];
        to[0] = from[2];
        to[1] = from[1];
        to[2] = from[0];
        to[3] = from[3];
    }
    const float scale = static_cast<float>(pixelSize) / face->size->metrics.y_ppem;
    const glm::vec2 size = glm::max(glm::round(glm::vec2(bitmapSize) * scale), 1.0f);
    if (scale < 1) image.Shrink(static_cast<int>(size.x), static_cast<int>(size.y));
    const glm::vec2 min(face->glyph->bitmap_left, face->glyph->bitmap_top - bitmapSize.y);
    return {
        std::make_shared<Texture>("emoji", std::move(image)), {0, 1}, {1, 0}, glm::round(min * scale), size};
}

GlyphCache::Bitmap Draw(Atlas& atlas, const Font::Glyph& glyph, int pixelSize) {
    FT_Face face = glyph.font->Face();
    if (face && !FT_IS_SCALABLE(face)) return DrawEmoji(glyph, pixelSize);
    if (!face || FT_Set_Pixel_Sizes(face, 0, pixelSize) != 0 ||
        FT_Load_Glyph(face, glyph.number, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT) != 0)
        return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    if (width == 0 || height == 0 || width + 2 > pageSize || height + 2 > pageSize) return {};
    // A transparent border of one pixel prevents neighbouring glyphs from bleeding into each other when
    // scaled.
    glm::ivec2 position = atlas.Allocate(width + 2, height + 2) + 1;
    Texture& page = *atlas.textures.back();
    for (int row = 0; row < height; ++row)
        std::memcpy(&page.bitmap.pixels[(position.y + row) * pageSize + position.x],
                    bitmap.buffer + row * bitmap.pitch, width);
    glm::ivec2& rows = page.changedRows;
    rows = {rows.y == 0 ? position.y : std::min(rows.x, position.y), std::max(rows.y, position.y + height)};
    ++page.version;
    glm::vec2 low(position.x - 1, position.y + height + 1), high(position.x + width + 1, position.y - 1);
    return {atlas.textures.back(), low / float(pageSize), high / float(pageSize),
            glm::vec2(face->glyph->bitmap_left - 1, face->glyph->bitmap_top - height - 1),
            glm::vec2(width + 2, height + 2)};
}

}  // namespace

Color GlyphCache::Bitmap::TintFor(Color text) const {
    return page->isCoverage ? text : Color(1, 1, 1, text.a);
}

const GlyphCache::Bitmap& GlyphCache::Find(const Font::Glyph& glyph, int pixelSize) {
    Atlas& atlas = TheAtlas();
    Key key{glyph.font, glyph.number, pixelSize};
    auto found = atlas.bitmaps.find(key);
    if (found != atlas.bitmaps.end()) return found->second;
    Bitmap bitmap = Draw(atlas, glyph, pixelSize);
    return atlas.bitmaps.emplace(key, bitmap).first->second;
}

}  // namespace engine
