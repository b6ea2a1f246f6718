/*
 * Fetches the final tables of the group and presents them in a dialog. Open does the loading,
 * creates the dialog and waits for it, while SetUp distributes the data to the club table, the
 * footballer rankings, the player's own standing and the awards. The parts about the player's club
 * are hidden if there is nothing to show in them.
 */
#include "game/competitions/ChampionshipLeagueResultDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Task<bool> ChampionshipLeagueResultDialog::Open(std::shared_ptr<ChampionshipSeason> season,
                                                        std::shared_ptr<ChampionshipUser> entry) {
    LoadingScope loading;
    // The phase is fixed here and not taken from the season, so the load includes the group
    // result.
    auto tables = co_await ChampionshipGroupTables::Fetch(season->id, SequencePhase::GroupLeagueResult);
    // Released before the dialog opens, as the scope would otherwise last until the player closes
    // it.
    loading.Release();
    if (!tables) co_return false;

    auto dialog = Make<ChampionshipLeagueResultDialog>(Buttons::OK);
    dialog->SeasonText->SetText(TextOf("CS_TOP_SEASON", season->id));
    dialog->FixturesBadgeImage->SetUp(entry->division_rank);
    dialog->SetUp(*tables);
    co_await dialog->Show();
    co_return true;
}

void ChampionshipLeagueResultDialog::SetUp(const ChampionshipGroupTables& tables) {
    // This is the final table, so it doesn't show how the ranks have changed since the previous round.
    auto clubs = tables.Clubs;
    // The loop changes a copy, so the caller's tables keep their compare states.
    for (auto& club : clubs) club.Compatestate = ChampionshipStandingsClubItemData::CompareState::Keep;
    ClubView->CreateList<ChampionshipStandingsClubItem>(clubs);
    FootballerView->Initialze(tables.Footballers);

    // The player's club may be missing from the table. Its blocks are then hidden, and ShowOwnClub
    // is skipped because there is no element to pass.
    const auto ownClub = std::ranges::find(clubs, true, &ChampionshipStandingsClubItemData::IsMine);
    const bool isInGroup = ownClub != clubs.end();
    StandingObject->SetActive(isInGroup);
    MyClubItem->Object()->SetActive(isInGroup);
    if (isInGroup) ShowOwnClub(*ownClub);

    ShowAwards(tables.Footballers.MyClubFootballerList);
    Tabs->ShowSelectedTable();
    StartRoutine(MenuDirection::EnterScreenByFade(NavigationWindow, true));
}

// Requires that SetUp has found the club and activated the blocks it fills.
void ChampionshipLeagueResultDialog::ShowOwnClub(const ChampionshipStandingsClubItemData& club) {
    StandingNumberText->SetText(
        CommonDisplay::GetRankingText(club.Rank, CommonDisplay::RankingDisplayType::GroupLeague));
    const bool isAtTop = club.Rank <= 2;
    const char* remarkKey = isAtTop ? "CS_LEAGUE_RESULT_LOWER" : "CS_LEAGUE_RESULT_UPPER";
    DescriptionText->SetText(TextOf(remarkKey) + "\n" + TextOf("CS_LEAGUE_RESULT_DESCRIPTION", club.Rank));
    // The item's SetUp returns a routine, so it has to be started to take effect. It runs on the
    // item, not on the dialog.
    MyClubItem->StartRoutine(MyClubItem->SetUp(club));
}

// The list is taken by value, so clearing the highlight doesn't affect the rankings shown in
// FootballerView.
void ChampionshipLeagueResultDialog::ShowAwards(
    std::vector<ChampionshipStandingsFootballerItemData> awardWinners) {
    // The list contains only the player's own footballers, so don't highlight them.
    for (auto& footballer : awardWinners) footballer.IsMine = false;
    // Without awards the block is hidden, and the list is still created from the empty vector.
    AwardObject->SetActive(!awardWinners.empty());
    AwardNumber->SetText(std::to_string(awardWinners.size()));
    ResultView->CreateList<ChampionshipStandingsFootballerItem>(awardWinners);
}

void ChampionshipLeagueResultDialog::OnTapNavigation() {
    // Touches are let through at once, so the window doesn't block the tables while it fades.
    NavigationWindow->SetBlocksTouches(false);
    // The window is deactivated by a callback given to the fade. Doing it here directly would hide
    // the window before the fade could be seen.
    engine::Action<> hideWindow(this, [this] { NavigationWindow->Object()->SetActive(false); });
    StartRoutine(MenuDirection::EnterScreenByFade(NavigationWindow, false, hideWindow));
}

REGISTER_COMPONENT(ChampionshipLeagueResultDialog)

}  // namespace game
