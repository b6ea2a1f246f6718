#pragma once
#include "engine/core/Routine.h"
#include "game/net/MatchCommonData.h"
#include "game/net/MatchMessages.h"

namespace game {

// Sends the requests of the challenge mode. If a request fails, it shows its own error dialog.
class ChallengeModeMessageController {
public:
    // The player's progress in the challenge mode, and the opponents. Null if the request failed.
    using UserReply = std::shared_ptr<MessageGetUserChallengeMode::MessageReceiveData>;
    static engine::Task<UserReply> GetUserApi();

    // The result of a match, which the server simulates immediately, and its rewards.
    struct Played {
        std::shared_ptr<MatchApiReceiveData::MatchCommonData> MathData;
        List<RewardMasterData> ObtainedRewardDatas;
    };
    static engine::Task<std::shared_ptr<Played>> StartApi(int challengeMatchID, int teamSetID);

private:
    static engine::Task<std::shared_ptr<Played>> FinishApi(int challengeStatusID, Text transactionID);
};

}  // namespace game
