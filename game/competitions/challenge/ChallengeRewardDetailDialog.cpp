#include "game/competitions/challenge/ChallengeRewardDetailDialog.h"

#include "engine/core/Register.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"

namespace game {

engine::Routine ChallengeRewardDetailDialog::Open(ChallengeLists::MatchData match) {
    auto dialog = Make<ChallengeRewardDetailDialog>(Buttons::OK);
    dialog->TitleText->SetText(match.Name);
    dialog->Difficulty->SetDifficulty(match.Difficulty);
    const int reward = GetSpecialRewardIdByMatchIdLastNum(match.Id, match.StageId);
    dialog->Rewards->Show(ChallengeLists::RewardsOf(reward));
    co_await dialog->Show();
}

int ChallengeRewardDetailDialog::GetSpecialRewardIdByMatchIdLastNum(int matchId, int stageId) {
    const auto stage = ChallengeStageDatabase::Get(stageId);
    switch (matchId % 10) {
        case 1:
            return stage.ClearRewardIdNormal;
        case 2:
            return stage.ClearRewardIdHard;
        case 3:
            return stage.ClearRewardIdExtreme;
        default:
            return 1;
    }
}

REGISTER_COMPONENT(ChallengeRewardDetailDialog)

}  // namespace game
