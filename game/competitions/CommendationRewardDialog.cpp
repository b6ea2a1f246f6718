/*
 * Builds the reward dialog for either the group league or the tournament of a season. The two
 * public factories only choose the text keys; Generate then fills the texts and the badge, merges
 * the rewards and gives each merged reward a cell of its own.
 */
#include "game/competitions/CommendationRewardDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

engine::Ptr<CommendationRewardDialog> CommendationRewardDialog::GenerateForGroupLeague(
    int seasonID, int division, const Rewards& rewards) {
    // A beginner gets a different description, but the title stays that of the group league.
    const bool isBeginner = division == static_cast<int>(Division::Beginner);
    const char* description =
        isBeginner ? "CS_REWARD_DIALOG_BEGINNER_DESCRIPTION" : "CS_REWARD_DIALOG_GROUP_LEAGUE_DESCRIPTION";
    return Generate("CS_REWARD_DIALOG_GROUP_LEAGUE_TITLE", description, seasonID, division, rewards);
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
    // Merging comes first so that duplicates don't take up cells: five rewards of which two are
    // the same need only four.
    dialog->ShowRewards(MergeDuplicates(rewards));
    return dialog;
}

void CommendationRewardDialog::ShowRewards(const Rewards& rewards) {
    // It is all or nothing: with one reward more than there are cells, no cell is filled.
    if (rewards.size() > ItemList.size()) {
        Debug::LogWarning("不正な数の報酬が設定されています");  // "Invalid number of rewards"
        return;
    }

    for (std::size_t i = 0; i < rewards.size(); ++i) {
        // Can be dereferenced without a check because MergeDuplicates has dropped the null
        // entries.
        const RewardMasterData& reward = *rewards[i];
        switch (static_cast<LoginBonus::BonusType>(reward.obj_type)) {
            case LoginBonus::BonusType::Item:
                ItemList[i]->Object()->SetActive(true);
                ItemList[i]->SetItem(reward.obj_id, reward.obj_num);
                break;
            case LoginBonus::BonusType::Footballer:
                ItemList[i]->Object()->SetActive(true);
                ItemList[i]->SetFootballer(reward.obj_id, FootballerIcon::ViewType::PresentList);
                break;
            default:
                // The cell at this index is left as it is. Later rewards don't move up, since
                // rewards and cells share the index.
                Debug::LogWarning("wrong obj_type=", reward.obj_type);
        }
    }
}

// Keeps the order in which each reward first appears. For example, 10 of item 5, 1 of item 7 and
// 20 of item 5 become 30 of item 5 and 1 of item 7. The type must match as well, so item 5 and
// footballer 5 stay separate.
CommendationRewardDialog::Rewards CommendationRewardDialog::MergeDuplicates(const Rewards& rewards) {
    Rewards merged;
    for (const auto& reward : rewards) {
        if (!reward) continue;
        const auto same = std::ranges::find_if(merged, [&](const auto& other) {
            return other->obj_type == reward->obj_type && other->obj_id == reward->obj_id;
        });
        // The first occurrence is copied, because adding to the caller's record would change the
        // input and count the amounts again on a second call.
        if (same == merged.end())
            merged.push_back(std::make_shared<RewardMasterData>(*reward));
        else
            (*same)->obj_num += reward->obj_num;
    }
    return merged;
}

REGISTER_COMPONENT(CommendationRewardDialog)

}  // namespace game
