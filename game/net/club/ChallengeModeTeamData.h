#pragma once
#include <string>

#include "game/net/ChallengeTypes.h"
#include "game/net/MatchMessages.h"
#include "game/net/club/ChallengeTeams.h"

namespace game {

// The selected challenge match and its computer-controlled opponent. TeamManager stores this data for the
// squad screen and the match.
struct ChallengeModeTeamData {
    int MatchId = 0, MatchNumber = 0, StageId = 0;
    int EmblemId = 0, UniformId = 0, TotalPower = 0;
    std::string Name;
    bool IsHome = false;
    ClearState CurrentClearState = ClearState::New;  // the stage's progress before the match
    game::Difficulty Difficulty = game::Difficulty::Normal;
    std::shared_ptr<UserChallengeMatch> UserChallengeMatchData;
    std::shared_ptr<MasterChallengeTeam> MasterChallengeTeamData;
    List<MasterChallengeFootballer> NPCChallengeFootballerList;  // the opponent's footballers
};

}  // namespace game
