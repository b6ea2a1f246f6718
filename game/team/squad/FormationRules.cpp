#include "game/team/squad/FormationRules.h"

#include <utility>

#include "game/net/club/GridHelper.h"

namespace game {
namespace {

// If `footballer` is the captain, makes `successor` the captain.
void HandOverCaptaincy(TeamMembers& team, int footballer, int successor) {
    if (team.user_footballer_captain_id == footballer) team.user_footballer_captain_id = successor;
}

}  // namespace

int FormationRules::SlotInCell(const TeamMembers& team, int cell) {
    for (int slot = 0; slot < TeamMembers::SlotCount; ++slot)
        if (team.Cell(slot) == cell) return slot;
    return -1;
}

bool FormationRules::CanMoveTo(const TeamMembers& team, int slot, int cell, const KeeperTest& isKeeper) {
    const int oldCell = team.Cell(slot);
    const bool isFromBench = GridHelper::IsOnBench(oldCell);
    const bool isToBench = GridHelper::IsOnBench(cell);
    if (oldCell == cell || (isFromBench && isToBench)) return true;

    const int occupantSlot = SlotInCell(team, cell);
    const bool isOccupied = occupantSlot >= 0;
    const bool isOccupantKeeper = isOccupied && isKeeper(team.FootballerId(occupantSlot));
    // The footballer in goal can only swap places with a goalkeeper on the bench.
    if (oldCell == SquadGKIndexFromGrid) return isToBench && isOccupantKeeper;

    const bool isMovedKeeper = isKeeper(team.FootballerId(slot));
    if (isToBench) return isOccupied && isOccupantKeeper == isMovedKeeper;
    if (cell == SquadGKIndexFromGrid) return isMovedKeeper;
    // A substitute must replace a footballer on the pitch, because there are always eleven starters.
    const bool leavesElevenStarters = !isFromBench || isOccupied;
    return !isMovedKeeper && leavesElevenStarters;
}

void FormationRules::MoveTo(TeamMembers& team, int slot, int cell) {
    const int occupantSlot = SlotInCell(team, cell);
    if (occupantSlot == slot) return;
    const bool isFree = occupantSlot < 0;
    if (isFree) {
        team.Cell(slot) = cell;
        return;
    }
    std::swap(team.FootballerId(slot), team.FootballerId(occupantSlot));

    // If a substitute has replaced the captain, he becomes captain. The slots of the starters come first.
    const int lowerSlot = std::min(slot, occupantSlot);
    const int upperSlot = std::max(slot, occupantSlot);
    const bool isSubstitution =
        lowerSlot < TeamMembers::StartSlotCount && upperSlot >= TeamMembers::StartSlotCount;
    if (isSubstitution) HandOverCaptaincy(team, team.FootballerId(upperSlot), team.FootballerId(lowerSlot));
}

void FormationRules::Replace(TeamMembers& team, int slot, int footballer) {
    HandOverCaptaincy(team, team.FootballerId(slot), footballer);
    team.FootballerId(slot) = footballer;
}

}  // namespace game
