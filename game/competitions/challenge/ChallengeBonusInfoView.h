#pragma once
#include "engine/ui/Text.h"
#include "game/competitions/challenge/ChallengeLists.h"

namespace game {

// A row that shows the description of a mission and whether it has been completed.
class ChallengeBonusInfoView : public engine::Component {
public:
    void Initialze(const ChallengeLists::BonusData& mission);

private:
    engine::Ptr<engine::Text> InfoText;
    engine::Ptr<engine::SceneObject> AchievementIcon;

    BOOST_DESCRIBE_CLASS(ChallengeBonusInfoView, (engine::Component), (), (), (InfoText, AchievementIcon))
};

}  // namespace game
