/*
 * Fills one row per mission, then waits for the dialog's Show to finish; there must be at least as
 * many rows as missions.
 */
#include "game/competitions/challenge/ChallengeAchieveBonusDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Routine ChallengeAchieveBonusDialog::Open(std::vector<ChallengeLists::BonusData> missions) {
    auto dialog = Make<ChallengeAchieveBonusDialog>(Buttons::OK);
    for (std::size_t i = 0; i < missions.size(); ++i)
        dialog->ChallengeBonusInfoViewList[i]->Initialze(missions[i]);
    co_await dialog->Show();
}

REGISTER_COMPONENT(ChallengeAchieveBonusDialog)

}  // namespace game
