/*
 * Turns the win, draw and loss counts of one reward record into cash amounts and writes them to
 * the dialog's texts. Generate fills the dialog through SetItem before returning it, so the caller
 * only has to show it. The amounts are worked out from config values for display only; the
 * championship screen takes the new balance from the server's reply.
 */
#include "game/competitions/ChampionshipMatchRewardDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/config/ConfigDatabase.h"

namespace game {

engine::Ptr<ChampionshipMatchRewardDialog> ChampionshipMatchRewardDialog::Generate(
    const ChampionshipMatchReward& reward, EndedDelegate onEnded, SelectedDelegate onSelected) {
    auto dialog = Make<ChampionshipMatchRewardDialog>(Buttons::OK, std::move(onEnded), std::move(onSelected));
    if (dialog) dialog->SetItem(reward);
    return dialog;
}

// Shows how many matches the club has won, drawn and lost, and the cash earned for them.
void ChampionshipMatchRewardDialog::SetItem(const ChampionshipMatchReward& reward) {
    TitleText->SetText(TextOf("CS_TOP_SEASON", reward.championship_season_id));
    DescriptionText->SetText(
        TextOf("CS_MATCH_REWARD_DIALOG_DESCRIPTION", reward.win + reward.draw + reward.lose));

    const int baseCash = ConfigDatabase::GetConfigKeyInt(
        "CS_DIVISION_" + std::to_string(reward.division_rank) + "_MATCH_REWARD");
    auto cashPerMatch = [baseCash](const char* percentKey) {
        // Multiplies before dividing, because integer division drops the fraction: a base of 250
        // at 25 percent gives 6250 / 100 = 62, whereas 25 / 100 first would give 0.
        return baseCash * ConfigDatabase::GetConfigKeyInt(percentKey) / 100;
    };
    // The percentages are the same as for the experience earned in challenge matches.
    const int winCash = cashPerMatch("CHALLENGE_EXP_FACTOR_WIN");
    const int drawCash = cashPerMatch("CHALLENGE_EXP_FACTOR_DRAW");
    const int loseCash = cashPerMatch("CHALLENGE_EXP_FACTOR_LOSE");
    // Uses the amounts already rounded per match, so the total agrees with the rows displayed: 3
    // draws at 62 add 186, not 187.
    const int total = winCash * reward.win + drawCash * reward.draw + loseCash * reward.lose;

    WinCashText->SetText(Utility::Separate(winCash));
    WinCountText->SetText(std::to_string(reward.win));
    DrawCashText->SetText(Utility::Separate(drawCash));
    DrawCountText->SetText(std::to_string(reward.draw));
    LoseCashText->SetText(Utility::Separate(loseCash));
    LoseCountText->SetText(std::to_string(reward.lose));
    AmountCashText->SetText(Utility::Separate(total));
}

REGISTER_COMPONENT(ChampionshipMatchRewardDialog)

}  // namespace game
