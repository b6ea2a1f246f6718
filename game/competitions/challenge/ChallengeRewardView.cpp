/*
 * Fills the reward panel of a stage in two separate calls: one sets the header and title for a
 * difficulty, the other shows the rewards and switches the status texts. Exactly one of the three
 * status texts is active for a given stage.
 */
#include "game/competitions/challenge/ChallengeRewardView.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"

namespace game {
namespace {

int RewardIdOf(const ChallengeLists::StageData& stage) {
    const auto row = ChallengeStageDatabase::Get(stage.Id);
    // This test comes first, so the difficulty of a special stage plays no part in the choice.
    if (stage.IsSpecial()) return row.ClearRewardIdExtreme;
    return stage.Difficulty == Difficulty::Hard ? row.ClearRewardIdHard : row.ClearRewardIdNormal;
}

}  // namespace

void ChallengeRewardView::SetDifficulty(Difficulty difficulty) {
    Header->SetDifficulty(difficulty);
    RewardTitleText->SetText(
        TextOf(difficulty == Difficulty::Sp ? "CHALLENGE_SP_REWARD_FRAME_TEXT" : "CHALLENGE_BONUS"));
}

void ChallengeRewardView::Initialze(const ChallengeLists::StageData& stage) {
    Rewards->Show(ChallengeLists::RewardsOf(RewardIdOf(stage)));

    const bool isSpecial = stage.IsSpecial();
    const bool isCleared =
        stage.ClearState == ClearState::Cleared || stage.ClearState == ClearState::Complete;
    // A cleared special stage doesn't count as received, so it keeps its bonus text and isn't
    // grayed out.
    const bool isReceived = isCleared && !isSpecial;
    Text->SetText(TextOf("CHALLENGE_BONUS_CONDITION", stage.Id));
    Text->Object()->SetActive(!isSpecial && !isReceived);
    SpecialBonusText->Object()->SetActive(isSpecial);
    ComplateText->Object()->SetActive(isReceived);
    GrayMask->SetActive(isReceived);
}

REGISTER_COMPONENT(ChallengeRewardView)

}  // namespace game
