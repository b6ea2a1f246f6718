#pragma once
#include <set>
#include <vector>

#include "game/net/club/ChallengeTeams.h"

namespace sample {

// The opponents of the challenge mode, one for each match: a club's line-up, stronger from stage to stage.
// Their ids are those of the matches. The master tables must be there.
class ComputerTeams {
public:
    static game::List<game::MasterChallengeTeam> Teams();
    // Of all teams, or of one match. Where one of the rivals (persons) would play, somebody as good does.
    static game::List<game::MasterChallengeFootballer> Footballers(const std::set<int>& rivals = {},
                                                                   int match = 0);
    static game::Dictionary<int, int> Powers();  // by match: the power of the first eleven
};

}  // namespace sample
