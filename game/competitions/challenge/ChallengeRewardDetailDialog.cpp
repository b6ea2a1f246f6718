/*
 * Fills a dialog with the name, difficulty and rewards of one match, then waits for its Show
 * routine. The rewards come from the stage's row in ChallengeStageDatabase; the match ID only
 * decides which of the row's reward IDs is used.
 */
#include "game/competitions/challenge/ChallengeRewardDetailDialog.h"

#include "engine/core/Register.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"

namespace game {

engine::Routine ChallengeRewardDetailDialog::Open(ChallengeLists::MatchData match) {
    auto dialog = Make<ChallengeRewardDetailDialog>(Buttons::OK);
    dialog->TitleText->SetText(match.Name);
    dialog->Difficulty->SetDifficulty(match.Difficulty);
    const int rewardId = GetSpecialRewardIdByMatchIdLastNum(match.Id, match.StageId);
    dialog->Rewards->Show(ChallengeLists::RewardsOf(rewardId));
    co_await dialog->Show();
}

int ChallengeRewardDetailDialog::GetSpecialRewardIdByMatchIdLastNum(int matchId, int stageId) {
    constexpr int fallbackRewardId = 1;
    const auto stage = ChallengeStageDatabase::Get(stageId);
    // Match 4012 gives 2 and so the hard reward. An ID ending in 0 or in 4 to 9 gets reward 1
    // instead.
    const int lastDigit = matchId % 10;
    switch (lastDigit) {
        case 1:
            return stage.ClearRewardIdNormal;
        case 2:
            return stage.ClearRewardIdHard;
        case 3:
            return stage.ClearRewardIdExtreme;
        default:
            return fallbackRewardId;
    }
}

REGISTER_COMPONENT(ChallengeRewardDetailDialog)

}  // namespace game
