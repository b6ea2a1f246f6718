/*
 * Checks that a Picture shrinks by averaging and that its packed form decodes to the same pixels,
 * while damaged packed data is refused.
 */
#include <gtest/gtest.h>

#include "engine/resources/PackedPicture.h"
#include "engine/resources/Texture.h"

using namespace engine;

namespace {

// Four pixels in a row, of which only the first channel counts.
Picture Row(std::vector<int> values) {
    Picture picture{static_cast<int>(values.size()), 1, {}};
    for (int value : values)
        picture.pixels.insert(picture.pixels.end(), {static_cast<std::uint8_t>(value), 0, 0, 255});
    return picture;
}

TEST(Picture, ShrinksToTheMeanOfWhatEachPixelCovers) {
    struct Case {
        std::vector<int> from, to;
    };
    // In the second case, the first new pixel is (90 + 30 / 2) / 1.5 = 70 and the second is (30 /
    // 2 + 60) / 1.5 = 50.
    const Case cases[] = {
        {{0, 100, 200, 200}, {50, 200}},       // halved
        {{90, 30, 60}, {70, 50}},              // one and a half pixels each
        {{10, 20, 30, 40}, {10, 20, 30, 40}},  // as it is
        {{255, 255, 255}, {255}},
    };
    for (const Case& c : cases) {
        Picture picture = Row(c.from);
        picture.Shrink(static_cast<int>(c.to.size()), 1);
        EXPECT_EQ(picture.pixels, Row(c.to).pixels);
    }
}

TEST(Picture, ComesBackFromItsPackedForm) {
    const Picture picture = Row({1, 2, 3, 250, 251, 7, 7, 7, 7, 7, 7, 7, 7});
    auto file = PackedPicture::Pack(picture.width, picture.height, picture.pixels);
    auto decoded = Picture::Decode(file);
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->width, 13);
    // The alpha is 255 throughout, so multiplying the colours by it changes nothing.
    EXPECT_EQ(decoded->pixels, picture.pixels);
    EXPECT_TRUE(decoded->isMultiplied);

    auto cut = file, taller = file;
    cut.pop_back();
    // A greater height no longer fits the number of packed pixels.
    ++taller[12];
    EXPECT_FALSE(Picture::Decode(cut));
    EXPECT_FALSE(Picture::Decode(taller));
}

}  // namespace
