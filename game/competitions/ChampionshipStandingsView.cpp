/*
 * Shows one table per tab and animates its rows on opening. Rows are created while a table is
 * still hidden; opening it makes it visible, scrolls it and slides the rows in. Until the tables
 * are filled, the tabs only record the selection. The footballer view adds two award panels to a
 * list sorted by position.
 */
#include "game/competitions/ChampionshipStandingsView.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

void ChampionshipStandingsView::Open() { opening = StartRoutine(Setup()); }

void ChampionshipStandingsView::Close() {
    // Stopped before hiding: if the tab changes during the frame that Setup waits, Setup would
    // otherwise show this table again after it was closed.
    opening.Stop();
    SetEnable(false);
}

void ChampionshipStandingsView::SetEnable(bool isEnable) {
    auto group = Get<engine::CanvasGroup>();
    group->SetAlpha(isEnable ? 1 : 0);
    group->SetInteractable(isEnable);
    group->SetBlocksTouches(isEnable);
}

// Shows the table, scrolls to the player's club and slides in the rows.
engine::Routine ChampionshipStandingsView::Setup() {
    co_await engine::NextFrame();  // the table can't scroll until its rows have been laid out
    SetEnable(true);
    // An empty table is still made visible, so that its text for an empty list can be seen.
    if (rowCount == 0) co_return;

    // The scroll position ranges from 1 (top) to 0 (bottom).
    const auto& scroll = List->GetScrollRect();
    // With 11 rows and the player's club at index 5, the position is 1 - 5/10 = 0.5. Without an
    // own row, -1 counts as 0 and the table stays at the top. A single row is skipped because it
    // would divide by zero.
    if (rowCount > 1) scroll->SetVerticalPosition(1 - std::max(ownRow, 0) / static_cast<float>(rowCount - 1));
    co_await MenuDirection::EnterRowList(scroll, true);
}

void ChampionshipStandingsTabs::ShowSelectedTable() {
    areTablesFilled = true;
    Views[selectedTab]->Open();
}

void ChampionshipStandingsTabs::OnChangedToggle(engine::Ptr<SwitchSet> tabs) {
    // Must run before selectedTab changes, since that index still names the old table.
    Views[selectedTab]->Close();
    selectedTab = static_cast<std::size_t>(tabs->GetActive());
    if (areTablesFilled) Views[selectedTab]->Open();
}

void ChampionshipStandingsFootballerView::Initialze(
    const ChampionshipStandingFootballerAPIHelper& footballers) {
    Mvp.Show(footballers.BestElevenDataList);  // the first one is the most valuable player
    TopScorer.Show(footballers.TopScorerDataList);
    const std::size_t scorerCount = footballers.TopScorerDataList.size();
    // Three tied scorers give "+2", a single one "+0". The check also keeps the unsigned count
    // from wrapping below zero.
    OtherCount->SetText(scorerCount > 0 ? "+" + std::to_string(scorerCount - 1) : "");

    // Sorts a copy, highest PosType first; footballers with the same PosType keep their received
    // order.
    auto eleven = footballers.BestElevenDataList;
    std::ranges::stable_sort(eleven, std::greater(),
                             [](const auto& footballer) { return footballer.PosType; });
    CreateList<ChampionshipStandingsFootballerItem>(eleven);
}

void ChampionshipStandingsFootballerView::FeaturedFootballer::Show(
    const std::vector<ChampionshipStandingsFootballerItemData>& footballers) const {
    Box->SetActive(!footballers.empty());
    if (footballers.empty()) return;

    const ChampionshipStandingsFootballerItemData& winner = footballers.front();
    Club->StartRoutine(Club->SetUp(winner));
    Card->SetupWithMasterData(FootballerIcon::ViewType::LoginBonus, winner.FootballerID,
                              FootballerSortType::Non);
}

REGISTER_COMPONENT(ChampionshipStandingsView)
REGISTER_COMPONENT(ChampionshipStandingsTabs)
REGISTER_COMPONENT(ChampionshipStandingsFootballerView)

}  // namespace game
