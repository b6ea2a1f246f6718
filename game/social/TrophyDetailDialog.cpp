/*
 * Shows how often and in which seasons a club won one trophy in one division.
 * GenerateForTrophyDetailList fills in the heading, count, icons and season list, then OnRegisted
 * builds one row per season. DisplaySeasonNoList links the two steps and must be filled before
 * OnRegisted passes its size to the list.
 */
#include "game/social/TrophyDetailDialog.h"

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"

namespace game {

engine::Ptr<TrophyDetailDialog> TrophyDetailDialog::GenerateForTrophyDetailList(
    const ClubAchievements::TrophyListItemData& divisionTrophies, Trophy trophy) {
    std::string heading = CommonDisplay::DisplayGroupLeagueName(divisionTrophies.division);
    // Only cups name their competition, so a cup's heading has three parts and that of another
    // trophy has two: division and placing.
    if (ClubAchievements::IsCup(trophy)) heading += " " + ClubAchievements::CompetitionOf(trophy);
    heading += " " + ClubAchievements::PlacingName(trophy);

    // The trophy's enumerator value is the index into seasonsWon, so both must keep the same
    // order.
    const auto& seasons = divisionTrophies.seasonsWon[static_cast<int>(trophy)];
    auto dialog = Make<TrophyDetailDialog>(Buttons::Close);
    dialog->LeagueNameText->SetText(heading);
    dialog->TrophyCount->SetText(std::to_string(seasons.size()));
    dialog->RankBadge->SetUp(divisionTrophies.division);
    dialog->TrophyIcon->SetUp(divisionTrophies.division, trophy);
    // Copies the seasons, because the rows are built from them after the caller's data may have
    // gone.
    dialog->DisplaySeasonNoList = seasons;
    return dialog;
}

engine::Routine TrophyDetailDialog::OnRegisted() {
    co_await ButtonDialog::OnRegisted();
    ListSetBase::UpdateNode showSeason(this, [this](int index, ObjectPtr row) {
        row->Get<TrophyDetailListItem>()->SetupNode(DisplaySeasonNoList[static_cast<std::size_t>(index)]);
    });
    co_await RowListSetForTrophyDetail->Show(
        "UI/Club/Prefabs/TrophySeasonRow",
        {.type = ListSetBase::ListNodeType::TrophyDetailList, .isAnimation = false},
        DisplaySeasonNoList.size(), showSeason);
    RowListSetForTrophyDetail->GetNothingText()->SetText(TextOf("COMMON_LIST_NOTHING"));
}

void TrophyDetailListItem::SetupNode(int season) { SeasonNameText->SetText(TextOf("CS_TOP_SEASON", season)); }

REGISTER_COMPONENT(TrophyDetailDialog)
REGISTER_COMPONENT(TrophyDetailListItem)

}  // namespace game
