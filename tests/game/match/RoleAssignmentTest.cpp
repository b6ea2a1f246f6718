/*
 * Checks how the 22 roles of a scene are given to the footballers of both teams. Roles 0 to 10
 * belong to the attack and 11 to 21 to the defence, with the goalkeepers in 10 and 21. Each test
 * builds two teams of model indices, marks the roles that the scene uses, and compares the
 * assigned indices.
 */
#include "game/match/playback/RoleAssignment.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <set>

using game::RoleAssignment;

namespace {

// Returns the model indices of ten field players.
std::vector<int> ModelIndices(int first) {
    std::vector<int> models(10);
    std::iota(models.begin(), models.end(), first);
    return models;
}

std::array<bool, RoleAssignment::roleCount> UsedRoles(std::initializer_list<int> roles) {
    std::array<bool, RoleAssignment::roleCount> isUsed{};
    for (int role : roles) isUsed[role] = true;
    return isUsed;
}

TEST(RoleAssignment, EachFootballerHasOneRole) {
    const RoleAssignment::Team attack{
        .modelsOnPitch = ModelIndices(0), .keeper = 10, .mainFootballers = {7, 3, 7}};
    const RoleAssignment::Team defense{
        .modelsOnPitch = ModelIndices(11), .keeper = 21, .mainFootballers = {21, 15}};

    // The main footballers get the used roles of their team in order, and the second 7 is ignored.
    // Role 2 therefore falls to the first footballer who is left, 0.
    const auto assigned = RoleAssignment::Assign(attack, defense, UsedRoles({0, 1, 2, 10, 12, 13, 21}));

    EXPECT_EQ(assigned[0], 7);
    EXPECT_EQ(assigned[1], 3);
    EXPECT_EQ(assigned[2], 0);
    EXPECT_EQ(assigned[10], 10);
    EXPECT_EQ(assigned[12], 15);  // not 21: the goalkeeper can only have the goalkeeper's role
    EXPECT_EQ(assigned[13], 11);
    EXPECT_EQ(assigned[21], 21);
    // Unused roles are filled too: 22 different values mean that nobody is missing or doubled.
    EXPECT_EQ(std::set<int>(assigned.begin(), assigned.end()).size(), 22u);
}

TEST(RoleAssignment, ARoleStaysEmptyIfAFootballerIsMissing) {
    auto models = ModelIndices(0);
    std::erase(models, 4);

    const auto assigned =
        RoleAssignment::Assign({.modelsOnPitch = models, .keeper = 28},
                               {.modelsOnPitch = ModelIndices(11), .keeper = 21}, UsedRoles({}));

    EXPECT_EQ(std::count(assigned.begin(), assigned.end(), 4), 0);
    // Nine field players can't fill ten roles, so the last one gets -1.
    EXPECT_EQ(assigned[9], -1);
    EXPECT_EQ(assigned[10], 28);
}

}  // namespace
