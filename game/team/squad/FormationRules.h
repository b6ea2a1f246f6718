#pragma once
#include <functional>

#include "game/net/club/TeamMembers.h"

namespace game {

// Rules for moving footballers within a squad. Only cells on the field can be empty. Goalkeepers can only
// play in goal, and nobody else can. The captain is always one of the eleven starters.
struct FormationRules {
    using IsKeeper = std::function<bool(int footballer)>;

    static int SlotOn(const TeamMembers& team, int cell);  // -1 if the cell is empty
    static bool MayTake(const TeamMembers& team, int slot, int cell, const IsKeeper& isKeeper);

    // Moves a footballer to a cell. If the cell is occupied, the two footballers exchange their cells and
    // slots.
    static void Put(TeamMembers& team, int slot, int cell);
    // Replaces the footballer in a slot. If he was the captain, the new footballer becomes the captain.
    static void Replace(TeamMembers& team, int slot, int footballer);
};

}  // namespace game
