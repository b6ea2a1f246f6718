#pragma once
#include <set>
#include <vector>

#include "game/net/club/ChallengeTeams.h"

namespace sample {

// The computer-controlled opponents in challenge mode: one team for each match, with the same id as the
// match. The teams get stronger from stage to stage. Load the master tables before calling these functions.
class ComputerTeams {
public:
    static game::List<game::MasterChallengeTeam> Teams();
    // Returns the footballers of the team for `match`, or of all teams if `match` is 0. Nobody can play for
    // both sides, so footballers in `opponentPersons` (person ids of the opposing squad) are replaced by
    // others of similar strength.
    static game::List<game::MasterChallengeFootballer> Footballers(const std::set<int>& opponentPersons = {},
                                                                   int match = 0);
    // Returns the total power of each team's starting eleven. The keys are the ids of the teams.
    static game::Dictionary<int, int> Powers();
};

}  // namespace sample
