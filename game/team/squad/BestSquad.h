#pragma once
#include <optional>

#include "game/net/club/TeamMembers.h"

namespace game {

// Finds the player's strongest squad for a formation. Each cell is filled with the footballer who is most
// suitable for it, and the bench keeps its mix of positions. Footballers who are on offer to other clubs are
// excluded. Nobody is selected twice, even if the player has several cards of the same person.
struct BestSquad {
    using Footballer = std::shared_ptr<UserFootballer>;

    std::vector<Footballer> Members;  // indexed by slot
    int CaptainID = 0;                // strongest starter, preferably one with a captain skill

    // Returns no value if there aren't enough footballers.
    static std::optional<BestSquad> Find(const List<UserFootballer>& owned, const TeamMembers& formation,
                                         const std::vector<Footballer>& bench);
};

}  // namespace game
