#pragma once
#include <optional>

#include "game/net/club/TeamMembers.h"

namespace game {

// The strongest squad that the player can line up in the formation of another one: on each cell who suits it
// best, on the bench the kinds of footballers that sit there now. Footballers in a trade don't count, and
// nobody plays twice, whatever his cards.
struct BestSquad {
    using Footballer = std::shared_ptr<UserFootballer>;

    std::vector<Footballer> Members;  // by slot
    int CaptainID = 0;                // the strongest of those who can lead

    // Nothing when there aren't enough footballers.
    static std::optional<BestSquad> Find(const List<UserFootballer>& owned, const TeamMembers& formation,
                                         const std::vector<Footballer>& bench);
};

}  // namespace game
