#pragma once
#include "game/competitions/challenge/ChallengeBonusInfoView.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows the missions that the player has completed for the first time in a challenge match.
class ChallengeAchieveBonusDialog : public ButtonDialog {
public:
    static engine::Routine Open(std::vector<ChallengeLists::BonusData> missions);

private:
    std::vector<engine::Ptr<ChallengeBonusInfoView>> ChallengeBonusInfoViewList;

    BOOST_DESCRIBE_CLASS(ChallengeAchieveBonusDialog, (ButtonDialog), (), (), (ChallengeBonusInfoViewList))
};

}  // namespace game
