#include "game/match/playback/RoleAssignment.h"

#include <algorithm>

namespace game {
namespace {

void Fill(RoleAssignment::Team& team, int first, const std::array<bool, RoleAssignment::roleCount>& isUsed,
          std::array<int, RoleAssignment::roleCount>& assigned) {
    std::vector<int> footballers;
    auto add = [&](int model) {
        if (model != team.keeper &&
            std::find(footballers.begin(), footballers.end(), model) == footballers.end())
            footballers.push_back(model);
    };
    for (int model : team.mainFootballers) add(model);
    for (int model : team.modelsOnPitch) add(model);
    // Role numbers in order of assignment. Roles that the scene uses come first.
    std::vector<int> order;
    for (bool used : {true, false})
        for (int i = first; i < first + RoleAssignment::rolesPerSide - 1; ++i)
            if (isUsed[i] == used) order.push_back(i);
    for (std::size_t i = 0; i < order.size(); ++i)
        assigned[order[i]] = i < footballers.size() ? footballers[i] : -1;
    assigned[first + RoleAssignment::rolesPerSide - 1] = team.keeper;
}

}  // namespace

std::array<int, RoleAssignment::roleCount> RoleAssignment::Assign(Team attack, Team defense,
                                                                  const std::array<bool, roleCount>& isUsed) {
    std::array<int, roleCount> assigned;
    Fill(attack, 0, isUsed, assigned);
    Fill(defense, rolesPerSide, isUsed, assigned);
    return assigned;
}

}  // namespace game
