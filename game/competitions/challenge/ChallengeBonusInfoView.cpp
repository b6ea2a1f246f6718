/*
 * Fills a row from one mission; an empty description hides the whole row, which is how unused
 * mission slots disappear.
 */
#include "game/competitions/challenge/ChallengeBonusInfoView.h"

#include "engine/core/Register.h"

namespace game {

void ChallengeBonusInfoView::Initialze(const ChallengeLists::BonusData& mission) {
    Object()->SetActive(!mission.BonusType.empty());
    InfoText->SetText(mission.BonusType);
    AchievementIcon->SetActive(mission.IsAchieve);
}

REGISTER_COMPONENT(ChallengeBonusInfoView)

}  // namespace game
