#include "game/team/squad/FormationRules.h"

#include <utility>

#include "game/net/club/GridHelper.h"

namespace game {
namespace {

void HandOverCaptaincy(TeamMembers& team, int from, int to) {
    if (team.user_footballer_captain_id == from) team.user_footballer_captain_id = to;
}

}  // namespace

int FormationRules::SlotOn(const TeamMembers& team, int cell) {
    for (int slot = 0; slot < TeamMembers::SlotCount; ++slot)
        if (team.Position(slot) == cell) return slot;
    return -1;
}

bool FormationRules::CanMoveTo(const TeamMembers& team, int slot, int cell, const IsKeeper& isKeeper) {
    const int from = team.Position(slot), other = SlotOn(team, cell);
    const bool fromBench = GridHelper::IsOnBench(from), toBench = GridHelper::IsOnBench(cell);
    if (from == cell || (fromBench && toBench)) return true;
    // The footballer in goal can only swap places with a goalkeeper on the bench.
    if (from == SquadGKIndexFromGrid) return toBench && other >= 0 && isKeeper(team.Footballer(other));
    const bool keeper = isKeeper(team.Footballer(slot));
    if (toBench) return other >= 0 && isKeeper(team.Footballer(other)) == keeper;
    if (cell == SquadGKIndexFromGrid) return keeper;
    return !keeper && (!fromBench || other >= 0);
}

void FormationRules::MoveTo(TeamMembers& team, int slot, int cell) {
    const int other = SlotOn(team, cell);
    if (other == slot) return;
    if (other < 0) {
        team.Position(slot) = cell;
        return;
    }
    std::swap(team.Footballer(slot), team.Footballer(other));
    if ((slot < TeamMembers::StartSlotCount) == (other < TeamMembers::StartSlotCount)) return;
    const int starter = std::min(slot, other), substitute = std::max(slot, other);
    HandOverCaptaincy(team, team.Footballer(substitute), team.Footballer(starter));
}

void FormationRules::Replace(TeamMembers& team, int slot, int footballer) {
    HandOverCaptaincy(team, team.Footballer(slot), footballer);
    team.Footballer(slot) = footballer;
}

}  // namespace game
