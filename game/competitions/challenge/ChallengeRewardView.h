#pragma once
#include "engine/ui/Text.h"
#include "game/competitions/challenge/ChallengeHeader.h"
#include "game/competitions/challenge/ChallengeLists.h"
#include "game/competitions/challenge/RewardRow.h"

namespace game {

// Shows the rewards for winning all matches of an ordinary stage, or the rewards of the hardest match of a
// special stage.
class ChallengeRewardView : public engine::Component {
public:
    void SetDifficulty(Difficulty difficulty);
    void Initialze(const ChallengeLists::StageData& stage);

private:
    engine::Ptr<ChallengeHeader> Header;
    engine::Ptr<engine::Text> RewardTitleText;
    engine::Ptr<engine::Text> Text;              // the condition for receiving the rewards
    engine::Ptr<engine::Text> ComplateText;      // visible if the rewards have already been received
    engine::Ptr<engine::Text> SpecialBonusText;  // visible only for special stages
    engine::Ptr<engine::SceneObject> GrayMask;
    engine::Ptr<RewardRow> Rewards;

    BOOST_DESCRIBE_CLASS(ChallengeRewardView, (engine::Component), (), (),
                         (Header, RewardTitleText, Text, ComplateText, SpecialBonusText, GrayMask, Rewards))
};

}  // namespace game
