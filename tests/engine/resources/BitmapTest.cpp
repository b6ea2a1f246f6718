#include <SDL_image.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/resources/PackedBitmap.h"
#include "engine/resources/Texture.h"
#include "engine/storage/File.h"

using namespace engine;

namespace {

// Returns a bitmap that is one pixel high and has these values in the red channel.
Bitmap Row(std::vector<int> values) {
    Bitmap bitmap{static_cast<int>(values.size()), 1, {}};
    for (int value : values)
        bitmap.pixels.insert(bitmap.pixels.end(), {static_cast<std::uint8_t>(value), 0, 0, 255});
    return bitmap;
}

TEST(Bitmap, ShrinkingAveragesTheCoveredPixels) {
    struct Case {
        std::vector<int> from, to;
    };
    const Case cases[] = {
        {{0, 100, 200, 200}, {50, 200}},       // each new pixel covers two old ones
        {{90, 30, 60}, {70, 50}},              // each new pixel covers one and a half old ones
        {{10, 20, 30, 40}, {10, 20, 30, 40}},  // the bitmap already has the requested width
        {{255, 255, 255}, {255}},
    };
    for (const auto& [from, to] : cases) {
        Bitmap bitmap = Row(from);
        bitmap.Shrink(static_cast<int>(to.size()), 1);
        EXPECT_EQ(bitmap.pixels, Row(to).pixels) << testing::PrintToString(from);
    }
}

TEST(Bitmap, SurvivesPackingAndUnpacking) {
    const Bitmap bitmap = Row({1, 2, 3, 250, 251, 7, 7, 7, 7, 7, 7, 7, 7});
    const std::vector<std::uint8_t> file = PackedBitmap::Pack(bitmap.width, bitmap.height, bitmap.pixels);
    auto decoded = Bitmap::Decode(file);
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->width, 13);
    EXPECT_EQ(decoded->pixels, bitmap.pixels);
    EXPECT_TRUE(decoded->isPremultiplied);

    auto truncated = file;
    truncated.pop_back();
    EXPECT_FALSE(Bitmap::Decode(truncated));

    constexpr int heightOffset = 12;
    auto withWrongHeight = file;
    ++withWrongHeight[heightOffset];
    EXPECT_FALSE(Bitmap::Decode(withWrongHeight));
}

int SaveJpeg(SDL_Surface* surface, const char* file) { return IMG_SaveJPG(surface, file, 90); }

// Returns an image file with 3 x 2 pixels.
std::vector<std::uint8_t> SmallFile(int (*save)(SDL_Surface*, const char*)) {
    const std::string file = testing::TempDir() + "small-image";
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 3, 2, 32, SDL_PIXELFORMAT_RGBA32);
    save(surface, file.c_str());
    SDL_FreeSurface(surface);
    return ReadFile(file).value();
}

TEST(Bitmap, IsRejectedIfItsSizeIsTooLarge) {
    // The bytes `original` are replaced by `huge`.
    struct Case {
        const char* name;
        std::vector<std::uint8_t> file, original, huge;
    };
    const Case cases[] = {
        {.name = "a PNG file of 100000 x 100000 pixels",
         .file = SmallFile(IMG_SavePNG),
         .original = {0, 0, 0, 3, 0, 0, 0, 2},
         .huge = {0, 1, 0x86, 0xA0, 0, 1, 0x86, 0xA0}},
        {.name = "a PNG file with a chunk that extends beyond the end of the file",
         .file = SmallFile(IMG_SavePNG),
         .original = {0, 0, 0, 0, 'I', 'E', 'N', 'D'},
         .huge = {0x7F, 0, 0, 0}},
        {.name = "a JPEG file of 65535 x 65535 pixels",
         .file = SmallFile(SaveJpeg),
         .original = {0, 2, 0, 3},
         .huge = {0xFF, 0xFF, 0xFF, 0xFF}},
    };
    for (const auto& [name, file, original, huge] : cases) {
        SCOPED_TRACE(name);
        auto bitmap = Bitmap::Decode(file);
        ASSERT_TRUE(bitmap);
        EXPECT_EQ(glm::ivec2(bitmap->width, bitmap->height), glm::ivec2(3, 2));
        EXPECT_TRUE(Texture::FromFile("small", file));

        auto hugeFile = file;
        std::ranges::copy(huge, std::ranges::search(hugeFile, original).begin());
        EXPECT_FALSE(Bitmap::Decode(hugeFile));
        EXPECT_FALSE(Texture::FromFile("huge", hugeFile));
    }
}

// JPEG files with too many scans are rejected: each scan takes only a few hundred bytes, but makes the
// decoder process all pixels again.
TEST(Bitmap, IsRejectedWithTooManyScans) {
    // The last scan ends before the end marker, which takes up two bytes.
    const auto file = SmallFile(SaveJpeg);
    constexpr std::uint8_t startOfScan[] = {0xFF, 0xDA};
    const std::vector<std::uint8_t> scan(std::ranges::search(file, startOfScan).begin(), file.end() - 2);

    for (int extraScans : {0, 20, 1000}) {
        auto longerFile = file;
        for (int i = 0; i < extraScans; ++i)
            longerFile.insert(longerFile.end() - 2, scan.begin(), scan.end());
        const bool isAccepted = extraScans < 1000;
        EXPECT_EQ(Bitmap::SizeOf(longerFile).has_value(), isAccepted) << extraScans;
    }
}

}  // namespace
