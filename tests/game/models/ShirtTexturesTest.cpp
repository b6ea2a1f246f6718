#include <gtest/gtest.h>

#include "game/models/CreateUniformNameTexture.h"
#include "game/models/CreateUniformNumberTexture.h"

using namespace game;

namespace {

// Creates an atlas in which the colour of each pixel encodes the pixel's position, counted from the lower
// left corner.
engine::Bitmap Atlas() {
    engine::Bitmap atlas{128, 128, {}};
    for (int row = 0; row < 128; ++row)
        for (int x = 0; x < 128; ++x)
            for (int value : {x, 127 - row, 0, 255}) atlas.pixels.push_back(static_cast<std::uint8_t>(value));
    return atlas;
}

// Returns the position in the atlas that a pixel of the number texture was copied from.
std::pair<int, int> AtlasPositionOf(const engine::TextureRef& number, int x, int y) {
    const auto* pixel = &number->bitmap.pixels[((31 - y) * 32 + x) * 4];
    return {pixel[0], pixel[1]};
}

TEST(ShirtNumber, TakesItsDigitsFromTheAtlas) {
    auto seven = CreateUniformNumberTexture::Create("7", Atlas());
    EXPECT_EQ(AtlasPositionOf(seven, 0, 0), std::pair(92, 44));
    EXPECT_EQ(AtlasPositionOf(seven, 31, 31), std::pair(123, 75));

    engine::Bitmap atlas = Atlas();
    for (std::size_t i = 3; i < atlas.pixels.size(); i += 4)  // make the left part of the digit 0 transparent
        if (atlas.pixels[i - 3] < 20) atlas.pixels[i] = 0;
    auto ten = CreateUniformNumberTexture::Create("10", atlas);
    EXPECT_EQ(AtlasPositionOf(ten, 10, 5), std::pair(43, 91)) << "the digit 1";
    EXPECT_EQ(AtlasPositionOf(ten, 30, 5), std::pair(20, 91)) << "the digit 0 covers the 1";
    for (const char* wrong : {"", "123", "x", "-1"})
        EXPECT_FALSE(CreateUniformNumberTexture::Create(wrong, atlas)) << wrong;
    EXPECT_FALSE(CreateUniformNumberTexture::Create("1", {}));
}

TEST(ShirtName, PutsLettersIntoTheCellsOfItsMesh) {
    auto even = CreateUniformNameTexture::GetNameMeshUVList("ABIZ"),
         odd = CreateUniformNameTexture::GetNameMeshUVList("a 1");
    ASSERT_EQ(even.size(), 40u);
    ASSERT_EQ(odd.size(), 36u);
    EXPECT_FLOAT_EQ(even[8].x, 0.0053065f);
    EXPECT_FLOAT_EQ(even[4 + 2].x, 0.2446935f);
    EXPECT_FLOAT_EQ(even[20 + 1].y, 0.753726f);
    EXPECT_FLOAT_EQ(even[36 + 3].y, 0.254889f);
    EXPECT_EQ(odd[24], even[8]);
    EXPECT_EQ(odd[20], glm::vec2(0));
    EXPECT_EQ(odd[0], glm::vec2(0));
    EXPECT_EQ(CreateUniformNameTexture::GetNameMeshUVList("").size(), 40u);
    EXPECT_EQ(CreateUniformNameTexture::GetNameMeshUVList("Twelveletter").size(), 40u);
}

}  // namespace
