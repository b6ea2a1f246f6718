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
    // Returns the footballers of one team, or of all teams if `teamId` is 0. Replaces footballers whose
    // person ids are in `opponentPersons` with others of similar strength, because nobody can play for both
    // sides.
    static game::List<game::MasterChallengeFootballer> Footballers(const std::set<int>& opponentPersons = {},
                                                                   int teamId = 0);
    // Returns the total power of each team's starting eleven. The keys are the ids of the teams.
    static game::Dictionary<int, int> Powers();
};

}  // namespace sample
