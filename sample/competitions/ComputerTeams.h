#pragma once
#include <set>
#include <vector>

#include "game/net/club/ChallengeTeams.h"

namespace sample {

// The computer-controlled opponents of the challenge mode: one team for each match, with the match's id. They
// get stronger from stage to stage. The master tables must be loaded.
class ComputerTeams {
public:
    static game::List<game::MasterChallengeTeam> Teams();
    // Returns the footballers of all teams, or of one match. Persons in `rivals` are replaced by footballers
    // of similar strength, because nobody can play for both sides.
    static game::List<game::MasterChallengeFootballer> Footballers(const std::set<int>& rivals = {},
                                                                   int match = 0);
    static game::Dictionary<int, int> Powers();  // power of each starting eleven, by match id
};

}  // namespace sample
