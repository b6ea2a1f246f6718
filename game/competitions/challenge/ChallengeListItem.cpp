/*
 * Fills a row of the list from either a stage or a match. Both Initialize overloads leave the
 * title, clear icon and header to Show and switch on the part of the row for their kind. The
 * overload for matches also stores the match, because the information and reward buttons pass it
 * to their dialogs later.
 */
#include "game/competitions/challenge/ChallengeListItem.h"

#include "engine/core/Register.h"
#include "game/competitions/challenge/ChallengeDetailDialog.h"
#include "game/competitions/challenge/ChallengeRewardDetailDialog.h"
#include "game/core/TextManager.h"

namespace game {

void ChallengeListItem::Initialize(const ChallengeLists::StageData& stage) {
    // Special stages carry the default difficulty, Normal, so Sp has to be put in here.
    Show(stage.Name, stage.ClearState, stage.IsSpecial() ? Difficulty::Sp : stage.Difficulty);
    StageSelectActive->SetActive(true);
    MatchSelectActive->SetActive(false);
    MatchCountText->SetText(TextOf("CHALLENGE_HOW_MANY_MATCHES", stage.MatchCount));
}

void ChallengeListItem::Initialize(const ChallengeLists::MatchData& match) {
    matchData = match;
    Show(match.Name, match.ClearState, match.Difficulty);
    StageSelectActive->SetActive(false);
    MatchSelectActive->SetActive(true);
    OvrText->SetText(std::to_string(match.Ovr));
    ApText->SetText(TextOf("COMMON_MINUS", match.UseActionPoint));
    for (std::size_t i = 0; i < BonusBadgeIconList.size(); ++i)
        BonusBadgeIconList[i]->SetActive(match.BonusDataList[i].IsAchieve);
    RewardButton->SetActive(match.IsSpecial());
}

void ChallengeListItem::Show(const std::string& title, ClearState state, Difficulty difficulty) {
    TitleText->SetText(title);
    SetClearIcon(state);
    Header->SetDifficulty(difficulty);
}

void ChallengeListItem::SetClearIcon(ClearState state) {
    // An icon's position in the list is the value of its state. A state without an icon switches
    // them all off.
    for (std::size_t i = 0; i < ClearIconList.size(); ++i)
        ClearIconList[i]->SetActive(i == static_cast<std::size_t>(state));
}

void ChallengeListItem::OnInformationButton() { StartRoutine(ChallengeDetailDialog::Open(matchData)); }
void ChallengeListItem::OnRewardButton() { StartRoutine(ChallengeRewardDetailDialog::Open(matchData)); }

REGISTER_COMPONENT(ChallengeListItem)

}  // namespace game
