#include "game/match/playback/RoleAssignment.h"

#include <gtest/gtest.h>

#include <numeric>
#include <set>

using game::RoleAssignment;

namespace {

std::vector<int> Models(int first) {
    std::vector<int> models(10);
    std::iota(models.begin(), models.end(), first);
    return models;
}

std::array<bool, RoleAssignment::roleCount> Uses(std::initializer_list<int> roles) {
    std::array<bool, RoleAssignment::roleCount> used{};
    for (int role : roles) used[role] = true;
    return used;
}

TEST(RoleAssignment, EachFootballerHasOneRole) {
    RoleAssignment::Team mine{Models(0), 10, {7, 3, 7}}, theirs{Models(11), 21, {21, 15}};
    auto cast = RoleAssignment::Assign(mine, theirs, Uses({0, 1, 2, 10, 12, 13, 21}));
    EXPECT_EQ(cast[0], 7);
    EXPECT_EQ(cast[1], 3);
    EXPECT_EQ(cast[2], 0);
    EXPECT_EQ(cast[10], 10);
    EXPECT_EQ(cast[12], 15);  // a goalkeeper gets no other role, even if the scene assigns one to him
    EXPECT_EQ(cast[13], 11);
    EXPECT_EQ(cast[21], 21);
    EXPECT_EQ(std::set<int>(cast.begin(), cast.end()).size(), 22u);
}

TEST(RoleAssignment, AMissingFootballerLeavesAGap) {
    auto ten = Models(0);
    ten.erase(ten.begin() + 4);
    auto cast = RoleAssignment::Assign({ten, 28, {}}, {Models(11), 21, {}}, Uses({}));
    EXPECT_EQ(std::count(cast.begin(), cast.end(), 4), 0);
    EXPECT_EQ(cast[9], -1);
    EXPECT_EQ(cast[10], 28);
}

}  // namespace
