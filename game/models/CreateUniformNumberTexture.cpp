#include "game/models/CreateUniformNumberTexture.h"

#include <algorithm>

namespace game {
namespace {

// Where the cells of the digits begin in the atlas, counted from its lower left corner.
constexpr int UniformNumberTextureUVs[10][2] = {{1, 86},  {33, 86}, {65, 86}, {97, 86}, {1, 44},
                                                {33, 44}, {65, 44}, {97, 44}, {1, 0},   {33, 0}};
// So much further right a digit is read, for one digit and for each of two.
constexpr int CharInterval[2][2] = {{-5, 0}, {0, -11}};

}  // namespace

// Pixels are counted row by row from the bottom one, also across the atlas's edges.
engine::TextureRef CreateUniformNumberTexture::Create(const std::string& number,
                                                      const engine::Picture& atlas) {
    if (number.empty() || number.size() > 2 || atlas.pixels.empty() ||
        !std::all_of(number.begin(), number.end(), [](char c) { return c >= '0' && c <= '9'; }))
        return nullptr;
    engine::Picture picture{TextWidhtX, TextHeightY, {}, atlas.isMultiplied};
    picture.pixels.resize(TextWidhtX * TextHeightY * 4);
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
                if (pixel[3] > 0) std::copy_n(pixel, 4, pixelOf(picture, i * TextWidhtX + j));
            }
    return std::make_shared<engine::Texture>("number " + number, std::move(picture));
}

}  // namespace game
