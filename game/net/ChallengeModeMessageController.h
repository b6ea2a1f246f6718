#pragma once
#include "engine/core/Routine.h"
#include "game/net/MatchCommonData.h"
#include "game/net/MatchMessages.h"

namespace game {

// Sends the requests for challenge mode. If a request fails, the result is null, and an error dialog has
// already been shown.
class ChallengeModeMessageController {
public:
    // Fetches the player's progress in challenge mode, and the opponents.
    using UserReply = std::shared_ptr<MessageGetUserChallengeMode::MessageReceiveData>;
    static engine::Task<UserReply> GetUserApi();

    // A match that the server has simulated, and its rewards.
    struct PlayedMatch {
        std::shared_ptr<MatchApiReceiveData::MatchCommonData> MathData;
        List<RewardMasterData> ObtainedRewardDatas;
    };
    // Plays a challenge match on the server and returns the simulated match.
    static engine::Task<std::shared_ptr<PlayedMatch>> StartApi(int challengeMatchID, int teamSetID);

private:
    static engine::Task<std::shared_ptr<PlayedMatch>> FinishApi(int challengeStatusID, Text transactionID);
};

}  // namespace game
