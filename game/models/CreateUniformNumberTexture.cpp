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

}  // namespace

// Creates the texture of a one-digit or two-digit number by copying the digits from the atlas.
engine::TextureRef CreateUniformNumberTexture::Create(const std::string& number,
                                                      const engine::Bitmap& atlas) {
    if (number.empty() || number.size() > 2 || atlas.pixels.empty() ||
        !std::all_of(number.begin(), number.end(), [](char c) { return c >= '0' && c <= '9'; }))
        return nullptr;
    engine::Bitmap image{TextWidhtX, TextHeightY, {}, atlas.isPremultiplied};
    image.pixels.resize(TextWidhtX * TextHeightY * 4);
    // `fromBottom` is the index of the pixel, counted row by row from the lower left corner.
    auto pixelOf = [](auto& of, int fromBottom) {
        const int row = of.height - 1 - fromBottom / of.width, column = fromBottom % of.width;
        return of.pixels.begin() + (row * of.width + column) * 4;
    };
    for (int i = 0; i < TextHeightY; ++i)
        for (int j = 0; j < TextWidhtX; ++j)
            for (std::size_t k = 0; k < number.size(); ++k) {
                const int* cell = UniformNumberTextureUVs[number[k] - '0'];
                const int from =
                    j + atlas.width * (cell[1] + i) + cell[0] + CharInterval[number.size() - 1][k];
                if (from >= atlas.width * atlas.height) continue;
                auto pixel = pixelOf(atlas, std::max(from, 0));
                if (pixel[3] > 0) std::copy_n(pixel, 4, pixelOf(image, i * TextWidhtX + j));
            }
    return std::make_shared<engine::Texture>("number " + number, std::move(image));
}

}  // namespace game
