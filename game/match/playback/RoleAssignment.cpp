#include "game/match/playback/RoleAssignment.h"

#include <algorithm>

namespace game {
namespace {

constexpr int noModel = -1;

// Returns the team's outfield players in order of assignment, each of them once.
std::vector<int> OutfieldPlayersOf(const RoleAssignment::Team& team) {
    std::vector<int> footballers;
    auto addOnce = [&](int model) {
        const bool isAdded = std::find(footballers.begin(), footballers.end(), model) != footballers.end();
        if (model != team.keeper && !isAdded) footballers.push_back(model);
    };
    for (int model : team.mainFootballers) addOnce(model);
    for (int model : team.modelsOnPitch) addOnce(model);
    return footballers;
}

// Assigns the roles of one side, which start at `firstRole`.
void AssignSide(const RoleAssignment::Team& team, int firstRole,
                const std::array<bool, RoleAssignment::roleCount>& isRoleUsed,
                std::array<int, RoleAssignment::roleCount>& modelOfRole) {
    const int keeperRole = firstRole + RoleAssignment::rolesPerSide - 1;
    std::vector<int> roles;
    for (int role = firstRole; role < keeperRole; ++role) roles.push_back(role);
    // Roles that the scene uses are assigned first.
    std::stable_partition(roles.begin(), roles.end(), [&isRoleUsed](int role) { return isRoleUsed[role]; });

    const std::vector<int> footballers = OutfieldPlayersOf(team);
    for (std::size_t i = 0; i < roles.size(); ++i)
        modelOfRole[roles[i]] = i < footballers.size() ? footballers[i] : noModel;
    modelOfRole[keeperRole] = team.keeper;
}

}  // namespace

std::array<int, RoleAssignment::roleCount> RoleAssignment::Assign(
    Team attack, Team defense, const std::array<bool, roleCount>& isRoleUsed) {
    std::array<int, roleCount> modelOfRole;
    AssignSide(attack, 0, isRoleUsed, modelOfRole);
    AssignSide(defense, rolesPerSide, isRoleUsed, modelOfRole);
    return modelOfRole;
}

}  // namespace game
