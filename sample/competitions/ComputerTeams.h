#pragma once
#include <vector>

#include "game/net/club/ChallengeTeams.h"

namespace sample {

// The opponents of the challenge mode, one for each match: a club's line-up, stronger from stage to stage.
// Their ids are those of the matches. The master tables must be there.
class ComputerTeams {
public:
    static game::List<game::MasterChallengeTeam> Teams();
    static game::List<game::MasterChallengeFootballer> Footballers();  // of all teams
    static game::Dictionary<int, int> Powers();  // by match: the power of the first eleven
};

}  // namespace sample
