#pragma once
#include <optional>

#include "game/net/club/TeamMembers.h"

namespace game {

// Finds the player's strongest squad for a formation. Each position on the pitch gets the most suitable
// footballer, and the substitutes have the same positions as before, if possible. Excludes footballers who
// are on the transfer list, and never selects the same person twice.
struct BestSquad {
    using Footballer = std::shared_ptr<UserFootballer>;

    std::vector<Footballer> Members;  // in slot order (see TeamMembers)
    // The strongest starter with a captain skill or, if there is none, the strongest starter.
    int CaptainID = 0;

    // Returns std::nullopt if the player doesn't have enough footballers.
    static std::optional<BestSquad> Find(const List<UserFootballer>& owned, const TeamMembers& formation,
                                         const std::vector<Footballer>& bench);
};

}  // namespace game
