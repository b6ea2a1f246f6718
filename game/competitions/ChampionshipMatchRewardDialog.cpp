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

void ChampionshipMatchRewardDialog::SetItem(const ChampionshipMatchReward& reward) {
    TitleText->SetText(TextOf("CS_TOP_SEASON", reward.championship_season_id));
    DescriptionText->SetText(
        TextOf("CS_MATCH_REWARD_DIALOG_DESCRIPTION", reward.win + reward.draw + reward.lose));
    const int base = ConfigDatabase::GetConfigKeyInt("CS_DIVISION_" + std::to_string(reward.division_rank) +
                                                     "_MATCH_REWARD");
    int total = 0;
    auto show = [&](const char* percent, int count, const auto& cashText, const auto& countText) {
        const int cash = base * ConfigDatabase::GetConfigKeyInt(percent) / 100;
        cashText->SetText(Utility::Separate(cash));
        countText->SetText(std::to_string(count));
        total += cash * count;
    };
    show("CHALLENGE_EXP_FACTOR_WIN", reward.win, WinCashText, WinCountText);
    show("CHALLENGE_EXP_FACTOR_DRAW", reward.draw, DrawCashText, DrawCountText);
    show("CHALLENGE_EXP_FACTOR_LOSE", reward.lose, LoseCashText, LoseCountText);
    AmountCashText->SetText(Utility::Separate(total));
}

REGISTER_COMPONENT(ChampionshipMatchRewardDialog)

}  // namespace game
