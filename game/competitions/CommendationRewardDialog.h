#pragma once
#include "engine/ui/Text.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/cards/RewardItem.h"
#include "game/net/PlayerRecords.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows the rewards of a championship season. They are already in the player's present box.
class CommendationRewardDialog : public ButtonDialog {
public:
    using Rewards = List<RewardMasterData>;

    static engine::Ptr<CommendationRewardDialog> GenerateForGroupLeague(int seasonID, int division,
                                                                        const Rewards& rewards);
    static engine::Ptr<CommendationRewardDialog> GenerateForTournament(int seasonID, int division,
                                                                       const Rewards& rewards);

    // Combines rewards for the same item or footballer by adding up their amounts.
    static Rewards MergeDuplicates(const Rewards& rewards);

private:
    static engine::Ptr<CommendationRewardDialog> Generate(const char* title, const char* description,
                                                          int seasonID, int division, const Rewards& rewards);
    void ShowRewards(const Rewards& rewards);

    engine::Ptr<engine::Text> TitleText, DescriptionText, SeasonText;
    engine::Ptr<ChampionshipBadgeImageHelper> BadgeImage;
    std::vector<engine::Ptr<RewardItem>> ItemList;  // one cell per reward

    BOOST_DESCRIBE_CLASS(CommendationRewardDialog, (ButtonDialog), (), (),
                         (TitleText, DescriptionText, SeasonText, BadgeImage, ItemList))
};

}  // namespace game
