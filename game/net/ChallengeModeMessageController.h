#pragma once
#include "engine/core/Routine.h"
#include "game/net/MatchCommonData.h"
#include "game/net/MatchMessages.h"

namespace game {

// The requests of the challenge mode, and their last replies. A request that fails has shown its own error.
class ChallengeModeMessageController {
public:
    // All that the player has achieved in it, and his opponents; nothing after a failure.
    using UserReply = std::shared_ptr<MessageGetUserChallengeMode::MessageReceiveData>;
    static engine::Answer<UserReply> GetUserApi();

    // The server plays the match at once: what happened, and what it has brought.
    struct Played {
        std::shared_ptr<MatchApiReceiveData::MatchCommonData> MathData;
        List<RewardMasterData> ObtainedRewardDatas;
    };
    static engine::Answer<std::shared_ptr<Played>> StartApi(int challengeMatchID, int teamSetID);

private:
    static engine::Answer<std::shared_ptr<Played>> FinishApi(int challengeStatusID, Text transactionID);
};

}  // namespace game
