#pragma once
#include "game/competitions/challenge/ChallengeHeader.h"
#include "game/competitions/challenge/ChallengeLists.h"
#include "game/competitions/challenge/RewardPlaces.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// What the first win of a special stage's match brings.
class ChallengeRewardDetailDialog : public ButtonDialog {
public:
    static engine::Routine Tell(ChallengeLists::MatchData match);

    // Each match of a special stage has a reward of its own, told by the last digit of its number.
    static int GetSpecialRewardIdByMatchIdLastNum(int matchId, int stageId);

private:
    engine::Ptr<engine::Text> TitleText;
    engine::Ptr<ChallengeHeader> Difficulty;
    engine::Ptr<RewardPlaces> Rewards;

    BOOST_DESCRIBE_CLASS(ChallengeRewardDetailDialog, (ButtonDialog), (), (),
                         (TitleText, Difficulty, Rewards))
};

}  // namespace game
