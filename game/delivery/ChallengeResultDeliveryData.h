#pragma once
#include <array>
#include <string>

#include "game/delivery/ResultType.h"
#include "game/net/ChallengeTypes.h"
#include "game/net/MatchCommonData.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Data passed from a challenge match to its result screen.
struct ChallengeResultDeliveryData : SceneDeliveryData {
    // HomeEmblemId is the emblem of the player's club, and AwayEmblemId that of the opponent, regardless of
    // who plays at home.
    int HomeEmblemId = 1, AwayEmblemId = 1;
    int HomeScore = 0, AwayScore = 0;  // goals of the home side and the away side
    std::string EnemyName;
    int StageNo = 1;
    std::string StageName;
    int MatchId = 101, StageId = 1, MatchNum = 1;
    int UserExp = 0, UserLevel = 1;  // experience and level of the player's club before the match
    ResultType Result = ResultType::Win;
    game::Difficulty Difficulty = game::Difficulty::Normal;
    List<UserFootballer> UserFootballers;  // the player's footballers before the match
    // For each of the match's three missions, true if the player achieved it in an earlier match.
    std::array<bool, 3> ClearFlags{};
    std::shared_ptr<MatchApiReceiveData::MatchCommonData> MatchData;
    bool IsHome = true;
    ClearState StageClearState = ClearState::Other;
    List<RewardMasterData> ObtainedRewardDatas;
};

}  // namespace game
