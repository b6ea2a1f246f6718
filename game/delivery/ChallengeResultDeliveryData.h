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
    int HomeEmblemId = 1, AwayEmblemId = 1;  // emblems of the player's club and the opponent
    int HomeScore = 0, AwayScore = 0;        // goals of the home side and the away side
    std::string EnemyName;
    int StageNo = 1;
    std::string StageName;
    int MatchId = 101, StageId = 1, MatchNum = 1;
    int UserExp = 0, UserLevel = 1;  // experience and level of the player's club before the match
    ResultType Result = ResultType::Win;
    game::Difficulty Difficulty = game::Difficulty::Normal;
    List<UserFootballer> UserFootballers;  // the player's footballers before the match
    std::array<bool, 3> ClearFlags{};      // true for the missions that were achieved before the match
    std::shared_ptr<MatchApiReceiveData::MatchCommonData> MatchData;
    bool IsHome = true;
    ClearState StageClearState = ClearState::Other;
    List<RewardMasterData> ObtainedRewardDatas;
};

}  // namespace game
