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
    const int from = team.Position(slot);
    const bool isFromBench = GridHelper::IsOnBench(from);
    const bool isToBench = GridHelper::IsOnBench(cell);
    if (from == cell || (isFromBench && isToBench)) return true;

    const int other = SlotOn(team, cell);
    const bool isOccupied = other >= 0;
    const bool isOtherKeeper = isOccupied && isKeeper(team.Footballer(other));
    // The footballer in goal can only swap places with a goalkeeper on the bench.
    if (from == SquadGKIndexFromGrid) return isToBench && isOtherKeeper;

    const bool isMovedKeeper = isKeeper(team.Footballer(slot));
    if (isToBench) return isOccupied && isOtherKeeper == isMovedKeeper;
    if (cell == SquadGKIndexFromGrid) return isMovedKeeper;
    // A substitute must replace a footballer on the pitch, because there are always eleven starters.
    const bool isReplacement = !isFromBench || isOccupied;
    return !isMovedKeeper && isReplacement;
}

void FormationRules::MoveTo(TeamMembers& team, int slot, int cell) {
    const int other = SlotOn(team, cell);
    if (other == slot) return;
    const bool isFree = other < 0;
    if (isFree) {
        team.Position(slot) = cell;
        return;
    }
    std::swap(team.Footballer(slot), team.Footballer(other));

    // If a substitute has replaced the captain, he becomes captain.
    const int firstSlot = std::min(slot, other);
    const int secondSlot = std::max(slot, other);
    const bool isSubstitution =
        firstSlot < TeamMembers::StartSlotCount && secondSlot >= TeamMembers::StartSlotCount;
    if (isSubstitution) HandOverCaptaincy(team, team.Footballer(secondSlot), team.Footballer(firstSlot));
}

void FormationRules::Replace(TeamMembers& team, int slot, int footballer) {
    HandOverCaptaincy(team, team.Footballer(slot), footballer);
    team.Footballer(slot) = footballer;
}

}  // namespace game
