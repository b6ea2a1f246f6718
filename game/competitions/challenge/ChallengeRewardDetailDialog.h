#pragma once
#include "game/competitions/challenge/ChallengeHeader.h"
#include "game/competitions/challenge/ChallengeLists.h"
#include "game/competitions/challenge/RewardRow.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows the rewards for the first win in a match of a special stage.
class ChallengeRewardDetailDialog : public ButtonDialog {
public:
    static engine::Routine Open(ChallengeLists::MatchData match);

    // Returns the reward ID of a match in a special stage. The last digit of the match ID selects one of the
    // stage's three rewards.
    static int GetSpecialRewardIdByMatchIdLastNum(int matchId, int stageId);

private:
    engine::Ptr<engine::Text> TitleText;
    engine::Ptr<ChallengeHeader> Difficulty;
    engine::Ptr<RewardRow> Rewards;

    BOOST_DESCRIBE_CLASS(ChallengeRewardDetailDialog, (ButtonDialog), (), (),
                         (TitleText, Difficulty, Rewards))
};

}  // namespace game
