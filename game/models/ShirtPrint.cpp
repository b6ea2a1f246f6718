/*
 * Turns short words into textures of white letters. Kept looks the words up among the textures
 * still in use; only if there is none does Print make one. Print lets Write copy the letters from
 * the glyph cache into a one-byte coverage map, then colours that map and adds the edge.
 */
#include "game/models/ShirtPrint.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/text/Font.h"
#include "engine/text/GlyphCache.h"
#include "engine/text/TextLayout.h"

namespace game {
namespace {

// One byte a pixel, from the upper left corner.
struct Coverage {
    int width, height;
    // Must stay below width and height, which its initialiser reads. All pixels start at 0, no
    // letter.
    std::vector<std::uint8_t> pixels = std::vector<std::uint8_t>(static_cast<std::size_t>(width * height));

    // Outside the map there is no coverage, so Print can look around border pixels without checks.
    std::uint8_t At(int x, int y) const {
        return x < 0 || y < 0 || x >= width || y >= height ? 0
                                                           : pixels[static_cast<std::size_t>(y * width + x)];
    }
    // Keeps the larger value, so the empty margin of one glyph can't erase its neighbour where
    // their boxes overlap.
    void Add(int x, int y, std::uint8_t value) {
        if (x < 0 || y < 0 || x >= width || y >= height) return;
        auto& pixel = pixels[static_cast<std::size_t>(y * width + x)];
        pixel = std::max(pixel, value);
    }
};

// Measured in multiples of the font size; callers multiply by the size.
float WidthOf(const engine::Font& font, const std::u32string& words) {
    float width = 0;
    for (char32_t letter : words) width += font.Find(letter).advance;
    return width;
}

// In the middle, as large as the height and the width let it be.
Coverage Write(const std::string& words, int width, int height) {
    Coverage written{width, height};
    auto font = engine::Font::Named("OpenSansCondBold");
    std::u32string letters = engine::LettersOf(words);
    float room = static_cast<float>(width) - 6;
    // With 64 by 64 pixels and words 1.0 wide, the height allows 69.12 and the width 58, so the
    // size is 58. The lower bound of 0.1 prevents a division by zero for words without width.
    int size = static_cast<int>(
        std::min(static_cast<float>(height) * 1.08f, room / std::max(0.1f, WidthOf(*font, letters))));
    float x = (static_cast<float>(width) - WidthOf(*font, letters) * static_cast<float>(size)) / 2;
    float line =
        static_cast<float>(height) / 2 + static_cast<float>(size) * 0.36f;  // half of a capital's height
    for (char32_t letter : letters) {
        const auto& glyph = font->Find(letter);
        const auto& picture = engine::GlyphCache::Find(glyph, size);
        if (picture.page) {
            const auto& page = *picture.page;
            // The top row comes from uvMax.y, and the rows below are read downwards from there.
            int left = static_cast<int>(std::lround(picture.uvMin.x * static_cast<float>(page.width)));
            int top = static_cast<int>(std::lround(picture.uvMax.y * static_cast<float>(page.height)));
            for (int row = 0; row < static_cast<int>(picture.size.y); ++row)
                for (int column = 0; column < static_cast<int>(picture.size.x); ++column)
                    written.Add(
                        static_cast<int>(x + picture.min.x) + column,
                        static_cast<int>(line - picture.min.y - picture.size.y) + row,
                        page.picture
                            .pixels[static_cast<std::size_t>((top + row) * page.width + left + column)]);
        }
        x += glyph.advance * static_cast<float>(size);
    }
    return written;
}

engine::TextureRef Print(const std::string& words, int width, int height, int edge) {
    Coverage letters = Write(words, width, height);
    engine::Picture picture{width, height, {}};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // An edge of 0 leaves around equal to white, so no dark edge appears.
            int white = letters.At(x, y), around = white;
            for (int dy = -edge; dy <= edge; ++dy)
                for (int dx = -edge; dx <= edge; ++dx)
                    around = std::max<int>(around, letters.At(x + dx, y + dy));
            // Premultiplied: the dark edge is nearly black.
            auto tone = [&](int dark) {
                // Where white is 0 and around 255, a dark value of 18 gives 18; where both are
                // 255, it gives 255. The result never exceeds around, which is the alpha, as
                // premultiplied colours require.
                return static_cast<std::uint8_t>(white + (around - white) * dark / 255);
            };
            for (std::uint8_t byte : {tone(0x12), tone(0x04), tone(0x1A), static_cast<std::uint8_t>(around)})
                picture.pixels.push_back(byte);
        }
    return std::make_shared<engine::Texture>("shirt " + words, std::move(picture));
}

engine::TextureRef Kept(const std::string& words, int width, int height, int edge) {
    // Weak pointers, so a texture is freed with its last user and printed again when next wanted.
    static std::map<std::string, std::weak_ptr<engine::Texture>> printed;
    auto& known = printed[words];
    auto texture = known.lock();
    if (!texture) known = texture = Print(words, width, height, edge);
    return texture;
}

}  // namespace

engine::TextureRef ShirtPrint::Number(int number) {
    return number < 0 || number > 99 ? nullptr : Kept(std::to_string(number), 64, 64, 2);
}

engine::TextureRef ShirtPrint::Name(const std::string& name) {
    return name.empty() ? nullptr : Kept(name, 256, 48, 0);
}

}  // namespace game
