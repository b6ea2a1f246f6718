#include "game/models/CreateUniformNumberTexture.h"

#include <algorithm>

namespace game {
namespace {

// Position of the lower left corner of each digit, in pixels from the lower left corner of the atlas.
constexpr int UniformNumberTextureUVs[10][2] = {{1, 86},  {33, 86}, {65, 86}, {97, 86}, {1, 44},
                                                {33, 44}, {65, 44}, {97, 44}, {1, 0},   {33, 0}};
// Horizontal offset in pixels of each digit, which centres the number in the texture. The first row applies
// to one-digit numbers, the second row to two-digit numbers.
constexpr int CharInterval[2][2] = {{-5, 0}, {0, -11}};

bool IsOneOrTwoDigits(const std::string& text) {
    return !text.empty() && text.size() <= 2 &&
           std::all_of(text.begin(), text.end(), [](char c) { return c >= '0' && c <= '9'; });
}

// Returns the offset of a pixel's first byte. `fromBottom` is the index of the pixel, counted row by row from
// the lower left corner.
std::size_t ByteOffsetOf(const engine::Bitmap& bitmap, int fromBottom) {
    const int row = bitmap.height - 1 - fromBottom / bitmap.width;
    const int column = fromBottom % bitmap.width;
    return static_cast<std::size_t>(row * bitmap.width + column) * 4;
}

// Copies the visible pixels of a digit from the atlas to `image`, shifted horizontally by `offset` pixels.
void CopyDigit(const engine::Bitmap& atlas, int digit, int offset, engine::Bitmap& image) {
    const auto [left, bottom] = UniformNumberTextureUVs[digit];
    const int atlasPixelCount = atlas.width * atlas.height;
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            const int atlasIndex = x + atlas.width * (bottom + y) + left + offset;
            if (atlasIndex >= atlasPixelCount) continue;
            const std::uint8_t* pixel = &atlas.pixels[ByteOffsetOf(atlas, std::max(atlasIndex, 0))];
            const bool isVisible = pixel[3] > 0;
            if (isVisible) std::copy_n(pixel, 4, &image.pixels[ByteOffsetOf(image, y * image.width + x)]);
        }
}

}  // namespace

engine::TextureRef CreateUniformNumberTexture::Create(const std::string& number,
                                                      const engine::Bitmap& numberTexture) {
    if (!IsOneOrTwoDigits(number) || numberTexture.pixels.empty()) return nullptr;

    engine::Bitmap image{TextWidhtX, TextHeightY, {}, numberTexture.isPremultiplied};
    image.pixels.resize(TextWidhtX * TextHeightY * 4);
    for (std::size_t i = 0; i < number.size(); ++i)
        CopyDigit(numberTexture, number[i] - '0', CharInterval[number.size() - 1][i], image);
    return std::make_shared<engine::Texture>("number " + number, std::move(image));
}

}  // namespace game
