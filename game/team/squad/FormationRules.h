#pragma once
#include <functional>

#include "game/net/club/TeamMembers.h"

namespace game {

// Rules for moving footballers within a squad. Each footballer has a slot (his index in the squad) and a cell
// (his position on the pitch or on the bench). Only cells on the pitch can be empty. Goalkeepers can only
// play in goal, and nobody else can play there. The captain is always one of the eleven starters.
struct FormationRules {
    using KeeperTest = std::function<bool(int footballer)>;

    // Returns the slot (index in the squad) of the footballer in a cell, or -1 if the cell is empty.
    static int SlotInCell(const TeamMembers& team, int cell);

    // Returns true if a footballer is allowed to move to a cell, that is, to a position on the pitch or on
    // the bench. `slot` is his index in the squad.
    static bool CanMoveTo(const TeamMembers& team, int slot, int cell, const KeeperTest& isKeeper);

    // Moves a footballer to a cell. If the cell is occupied, the two footballers swap cells and slots.
    static void MoveTo(TeamMembers& team, int slot, int cell);

    // Replaces the footballer in a slot with another one. If the old one was the captain, the new one becomes
    // captain.
    static void Replace(TeamMembers& team, int slot, int footballer);
};

}  // namespace game
