#pragma once
#include <array>
#include <vector>

#include "engine/ui/Toggle.h"
#include "game/competitions/challenge/ChallengeLists.h"

namespace game {

// The badges for the three missions of a challenge match. Badges earned in this match are animated, and a
// dialog then lists the corresponding missions.
class ChallengeResultBonusBadgeView : public engine::Component {
public:
    using Flags = std::array<bool, 3>;  // one for each mission

    // `clearFlags`: missions completed so far. `firstClearFlags`: those completed for the first time in this
    // match.
    void Initialze(Flags clearFlags, Flags firstClearFlags, std::vector<ChallengeLists::BonusData> bonusList);
    void HideSlot(std::size_t mission) { AchievementIconList[mission]->Parent()->SetActive(false); }
    engine::Routine PlayAnimation();

private:
    std::vector<engine::Ptr<engine::SceneObject>> AchievementIconList;
    float AnimationTime = 1;  // in seconds, for each badge
    Flags FirstClearFlags{};
    std::vector<ChallengeLists::BonusData> BonusList;

    BOOST_DESCRIBE_CLASS(ChallengeResultBonusBadgeView, (engine::Component), (), (),
                         (AchievementIconList, AnimationTime))
};

}  // namespace game
