#pragma once
#include <functional>

#include "game/net/club/TeamMembers.h"

namespace game {

// Who may stand where in a squad, and what becomes of it when a footballer is put on a cell. Only cells of
// the field can be empty. Keepers play on their own cell and nobody else does; the captain is always one of
// the eleven.
struct FormationRules {
    using IsKeeper = std::function<bool(int footballer)>;

    static int SlotOn(const TeamMembers& team, int cell);  // -1: nobody stands there
    static bool MayTake(const TeamMembers& team, int slot, int cell, const IsKeeper& isKeeper);

    // He changes places with whoever stands there: then they have changed their slots, too.
    static void Put(TeamMembers& team, int slot, int cell);
    // The captaincy goes with the place when its holder leaves the squad.
    static void Replace(TeamMembers& team, int slot, int footballer);
};

}  // namespace game
