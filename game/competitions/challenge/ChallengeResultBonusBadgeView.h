#pragma once
#include <array>
#include <vector>

#include "engine/ui/Toggle.h"
#include "game/competitions/challenge/ChallengeLists.h"

namespace game {

// The badges of a match's three missions. New ones are stamped in, and a dialog then tells what they were
// for.
class ChallengeResultBonusBadgeView : public engine::Component {
public:
    using Flags = std::array<bool, 3>;  // by mission

    void Initialze(Flags clearFlags, Flags firstClearFlags, std::vector<ChallengeLists::BonusData> bonusList);
    void HidePlace(std::size_t mission) { AchievementIconList[mission]->Parent()->SetActive(false); }
    engine::Routine PlayAnimation();

private:
    std::vector<engine::Ptr<engine::SceneObject>> AchievementIconList;
    float AnimationTime = 0.4f;
    Flags FirstClearFlags{};
    std::vector<ChallengeLists::BonusData> BonusList;

    BOOST_DESCRIBE_CLASS(ChallengeResultBonusBadgeView, (engine::Component), (), (),
                         (AchievementIconList, AnimationTime))
};

}  // namespace game
