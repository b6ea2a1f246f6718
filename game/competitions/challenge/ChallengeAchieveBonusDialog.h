#pragma once
#include "game/competitions/challenge/ChallengeBonusInfoView.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The missions that a match has achieved for the first time.
class ChallengeAchieveBonusDialog : public ButtonDialog {
public:
    static engine::Routine Tell(std::vector<ChallengeLists::BonusData> missions);

private:
    std::vector<engine::Ptr<ChallengeBonusInfoView>> ChallengeBonusInfoViewList;

    BOOST_DESCRIBE_CLASS(ChallengeAchieveBonusDialog, (ButtonDialog), (), (), (ChallengeBonusInfoViewList))
};

}  // namespace game
