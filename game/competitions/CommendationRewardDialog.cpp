#include "game/competitions/CommendationRewardDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {

engine::Ptr<CommendationRewardDialog> CommendationRewardDialog::GenerateForGroupLeague(
    int seasonID, int division, const Rewards& rewards) {
    return Generate(
        "CS_REWARD_DIALOG_GROUP_LEAGUE_TITLE",
        division == 0 ? "CS_REWARD_DIALOG_BEGINNER_DESCRIPTION" : "CS_REWARD_DIALOG_GROUP_LEAGUE_DESCRIPTION",
        seasonID, division, rewards);
}

engine::Ptr<CommendationRewardDialog> CommendationRewardDialog::GenerateForTournament(
    int seasonID, int division, const Rewards& rewards) {
    return Generate("CS_REWARD_DIALOG_TOURNAMENT_TITLE", "CS_REWARD_DIALOG_TOURNAMENT_DESCRIPTION", seasonID,
                    division, rewards);
}

engine::Ptr<CommendationRewardDialog> CommendationRewardDialog::Generate(const char* title,
                                                                         const char* description,
                                                                         int seasonID, int division,
                                                                         const Rewards& rewards) {
    auto dialog = Make<CommendationRewardDialog>(Buttons::OK);
    dialog->TitleText->SetText(TextOf(title));
    dialog->DescriptionText->SetText(TextOf(description));
    dialog->SeasonText->SetText(TextOf("CS_TOP_SEASON", seasonID));
    dialog->BadgeImage->SetUp(division);

    const Rewards merged = MergeDuplicates(rewards);
    if (merged.size() > dialog->ItemList.size()) {
        Debug::LogWarning("不正な数の報酬が設定されています");
        return dialog;
    }
    for (std::size_t i = 0; i < merged.size(); ++i) {
        const auto& cell = dialog->ItemList[i];
        const auto type = static_cast<LoginBonus::BonusType>(merged[i]->obj_type);
        const bool isFootballer = type == LoginBonus::BonusType::Footballer;
        if (!isFootballer && type != LoginBonus::BonusType::Item) {
            Debug::LogWarning("wrong obj_type=", merged[i]->obj_type);
            continue;
        }
        cell->Object()->SetActive(true);
        if (isFootballer)
            cell->SetFootballer(merged[i]->obj_id);
        else
            cell->SetItem(merged[i]->obj_id, merged[i]->obj_num);
    }
    return dialog;
}

CommendationRewardDialog::Rewards CommendationRewardDialog::MergeDuplicates(const Rewards& rewards) {
    Rewards merged;
    for (const auto& reward : rewards) {
        if (!reward) continue;
        auto same = std::ranges::find_if(merged, [&](const auto& line) {
            return line->obj_type == reward->obj_type && line->obj_id == reward->obj_id;
        });
        if (same == merged.end())
            merged.push_back(std::make_shared<RewardMasterData>(*reward));
        else
            (*same)->obj_num += reward->obj_num;
    }
    return merged;
}

REGISTER_COMPONENT(CommendationRewardDialog)

}  // namespace game
