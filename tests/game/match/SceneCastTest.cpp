/*
 * Checks who takes which of the 22 places in a scene. Each test describes both teams by their
 * field players, keeper and named footballers, marks the places in use, and compares the resulting
 * model indices.
 */
#include "game/match/playback/SceneCast.h"

#include <gtest/gtest.h>

#include <numeric>
#include <set>

using game::SceneCast;

namespace {

std::vector<int> Models(int first) {
    std::vector<int> models(10);
    std::iota(models.begin(), models.end(), first);
    return models;
}

std::array<bool, SceneCast::places> Uses(std::initializer_list<int> places) {
    std::array<bool, SceneCast::places> used{};
    for (int place : places) used[place] = true;
    return used;
}

TEST(SceneCast, EverybodyIsThereOnce) {
    SceneCast::Team mine{Models(0), 10, {7, 3, 7}}, theirs{Models(11), 21, {21, 15}};
    // Named footballers come first and count once, so {7, 3, 7} fills places 0 and 1, and place 2
    // goes to 0.
    auto cast = SceneCast::Choose(mine, theirs, Uses({0, 1, 2, 10, 12, 13, 21}));
    EXPECT_EQ(cast[0], 7);
    EXPECT_EQ(cast[1], 3);
    EXPECT_EQ(cast[2], 0);
    EXPECT_EQ(cast[10], 10);
    EXPECT_EQ(cast[12], 15);  // a keeper who is named still stands in his goal only
    EXPECT_EQ(cast[13], 11);
    EXPECT_EQ(cast[21], 21);
    EXPECT_EQ(std::set<int>(cast.begin(), cast.end()).size(), 22u);
}

TEST(SceneCast, WhoHasLeftThePitchLeavesAGap) {
    auto ten = Models(0);
    // The list starts at 0, so the element at position 4 is model 4.
    ten.erase(ten.begin() + 4);
    auto cast = SceneCast::Choose({ten, 28, {}}, {Models(11), 21, {}}, Uses({}));
    EXPECT_EQ(std::count(cast.begin(), cast.end(), 4), 0);
    EXPECT_EQ(cast[9], -1);
    EXPECT_EQ(cast[10], 28);
}

}  // namespace
