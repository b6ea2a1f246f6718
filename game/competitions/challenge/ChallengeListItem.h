#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "game/competitions/challenge/ChallengeHeader.h"
#include "game/competitions/challenge/ChallengeLists.h"

namespace game {

// A row of the challenge screen. Shows either a stage, or a match with the opponent's power, the cost and the
// completed missions.
class ChallengeListItem : public engine::Component {
public:
    void Initialize(const ChallengeLists::StageData& stage);
    void Initialize(const ChallengeLists::MatchData& match);
    void SetClick(engine::Action<> onClick) { Button->OnClick.Add(std::move(onClick)); }

    void OnInformationButton();
    void OnRewardButton();

private:
    void Show(const std::string& title, ClearState state, Difficulty difficulty);
    void SetClearIcon(ClearState state);

    engine::Ptr<engine::SceneObject> StageSelectActive;  // visible only if the row shows a stage
    engine::Ptr<engine::SceneObject> MatchSelectActive;  // visible only if the row shows a match
    engine::Ptr<ChallengeHeader> Header;
    engine::Ptr<engine::Button> Button;
    engine::Ptr<engine::Text> TitleText, MatchCountText, OvrText, ApText;
    std::vector<engine::Ptr<engine::SceneObject>> ClearIconList;  // the icons "new", "cleared" and "complete"
    std::vector<engine::Ptr<engine::SceneObject>> BonusBadgeIconList;
    engine::Ptr<engine::SceneObject> RewardButton;
    ChallengeLists::MatchData matchData;

    BOOST_DESCRIBE_CLASS(ChallengeListItem, (engine::Component), (OnInformationButton, OnRewardButton), (),
                         (StageSelectActive, MatchSelectActive, Header, Button, TitleText, MatchCountText,
                          OvrText, ApText, ClearIconList, BonusBadgeIconList, RewardButton))
};

}  // namespace game
