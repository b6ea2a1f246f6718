#include <gtest/gtest.h>

#include "game/models/CreateUniformNameTexture.h"
#include "game/models/CreateUniformNumberTexture.h"

using namespace game;

namespace {

// Creates an atlas in which the colour of each pixel encodes the pixel's position, counted from the lower
// left corner.
engine::Bitmap Atlas() {
    constexpr int size = 128;
    engine::Bitmap atlas{size, size, {}};
    for (int row = 0; row < size; ++row)
        for (int x = 0; x < size; ++x) {
            const int y = size - 1 - row;
            for (int value : {x, y, 0, 255}) atlas.pixels.push_back(static_cast<std::uint8_t>(value));
        }
    return atlas;
}

// Returns the position in the atlas that a pixel of the number texture was copied from.
std::pair<int, int> AtlasPositionOf(const engine::TextureRef& number, int x, int y) {
    constexpr int size = 32;
    const int row = size - 1 - y;
    const auto* pixel = &number->bitmap.pixels[(row * size + x) * 4];
    return {pixel[0], pixel[1]};
}

TEST(ShirtNumber, TakesItsDigitsFromTheAtlas) {
    const auto seven = CreateUniformNumberTexture::Create("7", Atlas());
    EXPECT_EQ(AtlasPositionOf(seven, 0, 0), std::pair(92, 44));
    EXPECT_EQ(AtlasPositionOf(seven, 31, 31), std::pair(123, 75));

    // The left part of the digit 0 is transparent.
    engine::Bitmap atlas = Atlas();
    for (std::size_t pixel = 0; pixel < atlas.pixels.size(); pixel += 4)
        if (atlas.pixels[pixel] < 20) atlas.pixels[pixel + 3] = 0;
    const auto ten = CreateUniformNumberTexture::Create("10", atlas);
    EXPECT_EQ(AtlasPositionOf(ten, 10, 5), std::pair(43, 91)) << "the digit 1";
    EXPECT_EQ(AtlasPositionOf(ten, 30, 5), std::pair(20, 91)) << "the digit 0 covers the 1";

    for (const char* wrong : {"", "123", "x", "-1"})
        EXPECT_FALSE(CreateUniformNumberTexture::Create(wrong, atlas)) << wrong;
    EXPECT_FALSE(CreateUniformNumberTexture::Create("1", {}));
}

TEST(ShirtName, PutsLettersIntoTheCellsOfItsMesh) {
    // In the mesh for four letters, their cells begin at the vertices 8, 4, 20 and 36. The vertices of a cell
    // are its lower left, upper left, lower right and upper right corner.
    const auto even = CreateUniformNameTexture::GetNameMeshUVList("ABIZ");
    ASSERT_EQ(even.size(), 40u);                 // ten cells
    EXPECT_FLOAT_EQ(even[8].x, 0.0053065f);      // left edge of the A
    EXPECT_FLOAT_EQ(even[4 + 2].x, 0.2446935f);  // right edge of the B
    EXPECT_FLOAT_EQ(even[20 + 1].y, 0.753726f);  // upper edge of the I
    EXPECT_FLOAT_EQ(even[36 + 3].y, 0.254889f);  // upper edge of the Z

    // In the mesh for three letters, the cells begin at the vertices 24, 20 and 0.
    const auto odd = CreateUniformNameTexture::GetNameMeshUVList("a 1");
    ASSERT_EQ(odd.size(), 36u);  // nine cells
    EXPECT_EQ(odd[24], even[8]) << "a small letter looks like a capital";
    EXPECT_EQ(odd[20], glm::vec2(0)) << "a space is blank";
    EXPECT_EQ(odd[0], glm::vec2(0)) << "a digit is blank";
    EXPECT_EQ(CreateUniformNameTexture::GetNameMeshUVList("Zoé").size(), 36u);

    EXPECT_EQ(CreateUniformNameTexture::GetNameMeshUVList("").size(), 40u);
    EXPECT_EQ(CreateUniformNameTexture::GetNameMeshUVList("Twelveletter").size(), 40u);
}

}  // namespace
