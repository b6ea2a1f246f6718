#pragma once
#include <set>
#include <vector>

#include "game/net/club/ChallengeTeams.h"

namespace sample {

// The computer-controlled opponents of the challenge mode: one team for each match, with the same id as the
// match. They get stronger from stage to stage. All functions need the master tables.
class ComputerTeams {
public:
    static game::List<game::MasterChallengeTeam> Teams();
    // Returns the footballers of all teams, or only those of the team for `match`. Since nobody can play for
    // both sides, a footballer whose person id is in `opponentPersons`, the squad of the opponent, is
    // replaced by one of similar strength.
    static game::List<game::MasterChallengeFootballer> Footballers(const std::set<int>& opponentPersons = {},
                                                                   int match = 0);
    // Returns the total power of each team's starting eleven, by match id.
    static game::Dictionary<int, int> Powers();
};

}  // namespace sample
