#include "game/social/TrophyDetailDialog.h"

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"

namespace game {
namespace {

// By trophy, with a place for the division: each language has an order of its own.
constexpr const char* headings[] = {"TROPHY_CUP_GOLD",    "TROPHY_CUP_SILVER",    "TROPHY_CUP_BRONZE",
                                    "TROPHY_LEAGUE_GOLD", "TROPHY_LEAGUE_SILVER", "TROPHY_LEAGUE_BRONZE"};

}  // namespace

engine::Ptr<TrophyDetailDialog> TrophyDetailDialog::GenerateForTrophyDetailList(
    const ClubAchievements::DivisionTrophies& division, Trophy trophy) {
    const auto& seasons = division.seasons[static_cast<int>(trophy)];
    auto dialog = Make<TrophyDetailDialog>(Buttons::Close);
    dialog->LeagueNameText->SetText(
        TextOf(headings[static_cast<int>(trophy)], CommonDisplay::DisplayGroupLeagueName(division.division)));
    dialog->TrophyCount->SetText("×" + std::to_string(seasons.size()));
    dialog->RankBadge->SetUp(division.division);
    dialog->TrophyIcon->SetUp(division.division, trophy);
    dialog->DisplaySeasonNoList = seasons;
    return dialog;
}

engine::Routine TrophyDetailDialog::OnRegisted() {
    co_await ButtonDialog::OnRegisted();
    ListSetBase::UpdateNode showSeason(this, [this](int index, ObjectPtr row) {
        row->Get<TrophyDetailListItem>()->SetupNode(DisplaySeasonNoList[static_cast<std::size_t>(index)]);
    });
    co_await RowListSetForTrophyDetail->Show("UI/Club/Prefabs/TrophySeasonRow",
                                             {ListSetBase::ListNodeType::TrophyDetailList, 1, false},
                                             DisplaySeasonNoList.size(), showSeason);
    RowListSetForTrophyDetail->GetNothingText()->SetText(TextOf("COMMON_LIST_NOTHING"));
}

void TrophyDetailListItem::SetupNode(int season) { SeasonNameText->SetText(TextOf("CS_TOP_SEASON", season)); }

REGISTER_COMPONENT(TrophyDetailDialog)
REGISTER_COMPONENT(TrophyDetailListItem)

}  // namespace game
