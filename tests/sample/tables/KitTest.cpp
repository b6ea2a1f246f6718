/*
 * Checks that the kits of two teams can be told apart on the pitch. The test pairs the kits that a
 * player can own with all kits of opponents, lets MatchKits choose the textures, and measures how
 * far apart the average colours of shirts, shorts and socks are, for full vision and for two kinds
 * of colour blindness. Colours are averaged as linear light and converted to perceived values only
 * when two are compared. The fixture keeps the averages by texture number, because the same
 * textures occur in many pairs.
 */
#include <algorithm>
#include <array>
#include <glm/common.hpp>
#include <glm/exponential.hpp>
#include <glm/geometric.hpp>
#include <glm/mat3x3.hpp>
#include <map>

#include "engine/resources/Texture.h"
#include "engine/storage/File.h"
#include "game/core/Format.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/match/session/MatchKits.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;

namespace {

// What linear red, green and blue look like without red or green cones (Viénot, Brettel and Mollon, 1999).
const glm::mat3 withoutRed = {{0.112f, 0.112f, 0.004f}, {0.888f, 0.888f, -0.004f}, {0, 0, 1}};
// In glm, each inner list is a column: the first one says what red adds to the three channels. The
// entries for each output channel add up to 1, here 0.293 + 0.707, so greys stay as they are.
const glm::mat3 withoutGreen = {{0.293f, 0.293f, -0.022f}, {0.707f, 0.707f, 0.022f}, {0, 0, 1}};

constexpr float gamma = 2.2f;

// The average linear colours of a kit's shirt, shorts and socks, seen from one side.
using KitColors = std::array<glm::vec3, 3>;

struct KitSides {
    KitColors front, back;
};

glm::vec3 AverageOf(const engine::Bitmap& texture, glm::ivec2 min, glm::ivec2 max) {
    constexpr int step = 4;  // a sixteenth of the pixels is enough
    glm::vec3 sum(0);
    int count = 0;
    for (int y = min.y; y < max.y; y += step)
        for (int x = min.x; x < max.x; x += step) {
            // A pixel has 4 bytes, the last of which isn't used. In a texture 512 pixels wide, the
            // pixel at x = 2, y = 1 starts at byte 2056.
            const std::uint8_t* pixel = &texture.pixels[(y * texture.width + x) * 4];
            // Without the conversion to linear light, mixed patterns would come out too dark: half
            // black and half white looks like 0.73, not 0.5.
            sum += glm::pow(glm::vec3(pixel[0], pixel[1], pixel[2]) / 255.0f, glm::vec3(gamma));
            ++count;
        }
    return sum / static_cast<float>(count);
}

// Returns the distance between two colours as perceived by a player. The distance between black and white is
// 1.7.
float DistanceOf(glm::vec3 one, glm::vec3 other, const glm::mat3& vision) {
    auto perceived = [&](glm::vec3 color) {
        // The matrices have negative entries, so pure green without red cones gives a blue of
        // -0.004. Clamping has to come first, because a power of a negative number is undefined
        // here.
        return glm::pow(glm::clamp(vision * color, 0.0f, 1.0f), glm::vec3(1 / gamma));
    };
    return glm::distance(perceived(one), perceived(other));
}

float ShirtDistanceOf(const KitColors& one, const KitColors& other) {
    constexpr glm::mat3 fullVision(1);
    return DistanceOf(one[0], other[0], fullVision);
}

float ColorBlindDistanceOf(const KitColors& one, const KitColors& other) {
    // In the order of KitColors. The weights add up to 1, which keeps the result on the scale of a
    // single distance: shirts 0.3 apart with equal shorts and socks give 0.21.
    constexpr float weights[] = {0.7f, 0.2f, 0.1f};
    float distanceWithoutRed = 0, distanceWithoutGreen = 0;
    for (std::size_t part = 0; part < one.size(); ++part) {
        distanceWithoutRed += weights[part] * DistanceOf(one[part], other[part], withoutRed);
        distanceWithoutGreen += weights[part] * DistanceOf(one[part], other[part], withoutGreen);
    }
    // The smaller distance counts, so kits have to differ for both kinds of colour blindness.
    return std::min(distanceWithoutRed, distanceWithoutGreen);
}

// Returns the distance between the two most similar sides, because most footballers of a team can face away
// from the camera.
template <class Distance>
float SmallestDistance(const KitSides& one, const KitSides& other, Distance distance) {
    return std::min({distance(one.front, other.front), distance(one.front, other.back),
                     distance(one.back, other.front), distance(one.back, other.back)});
}

class KitTest : public SampleTables {
protected:
    // The reference stays valid when other textures are added, because a std::map doesn't move its
    // elements. The test relies on this: it still holds the home colours while the away colours
    // are loaded.
    const KitSides& ColorsOf(int texture) {
        if (const auto known = colors.find(texture); known != colors.end()) return known->second;
        const auto file = BundledFile(Format("footballer/uniform/tx_uniform_{0:D5}.png", texture));
        const auto image = engine::Bitmap::Decode(engine::ReadFile(file).value()).value();
        // The texture has one area each for shorts and socks, so the two sides of a kit differ in
        // the shirt only.
        const glm::vec3 shorts = AverageOf(image, {268, 300}, {512, 390});
        const glm::vec3 socks = AverageOf(image, {0, 426}, {244, 512});
        return colors[texture] = {.front = {AverageOf(image, {0, 0}, {256, 286}), shorts, socks},
                                  .back = {AverageOf(image, {256, 0}, {512, 286}), shorts, socks}};
    }

    std::map<int, KitSides> colors;  // by texture number
};

TEST_F(KitTest, TeamsCanBeToldApart) {
    constexpr float minColorBlindDistance = 0.22f, minShirtDistance = 0.09f;
    for (const ItemMaster& item : ItemDatabase::GetAll()) {
        if (static_cast<ItemDatabase::ItemType>(item.ItemType) != ItemDatabase::ItemType::Uniform) continue;
        const UniformMaster player = UniformDatabase::Get(item.ItemParam1);
        for (const UniformMaster& opponent : UniformDatabase::GetAll())
            for (const MatchKits& kits :
                 {MatchKits::Choose(player, opponent), MatchKits::Choose(opponent, player)}) {
                const KitSides &home = ColorsOf(kits.home.fieldTexture),
                               &away = ColorsOf(kits.away.fieldTexture);
                SCOPED_TRACE(Format("{0} and {1}", kits.home.fieldTexture, kits.away.fieldTexture));
                EXPECT_GT(SmallestDistance(home, away, ColorBlindDistanceOf), minColorBlindDistance);
                // The weighted distance alone could let equal shirts pass: if shorts and socks
                // were 1.0 apart, it would be 0.3.
                EXPECT_GT(SmallestDistance(home, away, ShirtDistanceOf), minShirtDistance);
            }
    }
}

}  // namespace
