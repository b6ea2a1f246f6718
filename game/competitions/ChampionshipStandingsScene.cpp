/*
 * Requests the season list, picks the season to show and the player's entry in it, then fetches
 * that group's tables and hands them to the views. OnStart launches SetUp without waiting for it,
 * so the screen opens while the requests are still running. SetUp fills the views first and only
 * then lets Tabs open the selected one. A player without standings takes the same path with empty
 * tables.
 */
#include "game/competitions/ChampionshipStandingsScene.h"

#include "engine/core/Register.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/competitions/ResultMusic.h"
#include "game/core/TextManager.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Routine ChampionshipStandingsScene::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    co_await StartResultMusic();
    co_await engine::NextFrame();  // the tabs are created in the first frame
    // Disabled before any request is sent, so the tab stays off while loading and for a player
    // without standings. Only SetUp enables it again.
    EnableBestElevenTab(false);
    co_await SceneBase::OnStart();
    StartRoutine(SetUp());
}

engine::Routine ChampionshipStandingsScene::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {.uppers = {UpperBlock}, .centers = {BottomBlock}});
}

// Fetches the tables and shows them. If a request fails, an error dialog returns the player to the title
// screen.
engine::Routine ChampionshipStandingsScene::SetUp() {
    auto message = MessageGetSeasonList::New();
    co_await message->Send();
    const auto reply = message->ReceiveData();
    if (!reply) co_return;

    // Without a season there is no entry either. hasStandings is then false, which keeps the
    // dereferences of season and entry below from running.
    const auto season = SeasonToShow(reply->championship_seasons);
    const auto entry = season ? FindSeasonEntry(*season, reply->championship_users) : nullptr;
    // Beginners play in a league without standings, so their tables stay empty.
    const bool hasStandings = entry && !IsBeginner(*entry);
    auto tables = std::make_shared<ChampionshipGroupTables>();
    if (hasStandings) {
        ShowSeason(*season, *entry);
        const SequencePhase phase = PhaseOf(*season);
        tables = co_await ChampionshipGroupTables::Fetch(season->id, phase);
        if (!tables) co_return;
        // Compares by enumerator order: the tab is enabled in GroupLeagueResult and in every phase
        // declared after it.
        EnableBestElevenTab(phase >= SequencePhase::GroupLeagueResult);
    }

    // The views must be filled before ShowSelectedTable, because opening a table uses the row
    // count and the player's row that CreateList has recorded.
    FillTables(*tables);
    LoadingIndicator->SetActive(false);
    Tabs->ShowSelectedTable();
}

void ChampionshipStandingsScene::ShowSeason(const ChampionshipSeason& season, const ChampionshipUser& entry) {
    FixturesNameText->SetText(TextOf("CS_TOP_SEASON", season.id));
    FixturesBadgeImage->SetUp(entry.division_rank);
    FixturesBadgeImage->Object()->SetActive(true);
}

// The best eleven is only known when the group stage is over.
void ChampionshipStandingsScene::EnableBestElevenTab(bool isEnabled) {
    // Tabs are counted from 0, so this is the fourth toggle.
    constexpr int bestElevenTab = 3;
    Tabs->Get<SwitchSet>()->GetToggle(bestElevenTab)->SetInteractable(isEnabled);
}

void ChampionshipStandingsScene::FillTables(const ChampionshipGroupTables& tables) {
    ClubView->CreateList<ChampionshipStandingsClubItem>(tables.Clubs);
    GoalView->CreateList<ChampionshipStandingsFootballerItem>(tables.Footballers.GoalDataList);
    MomView->CreateList<ChampionshipStandingsFootballerItem>(tables.Footballers.MoMDataList);
    FootballerView->Initialze(tables.Footballers);

    ClubView->SetNothingText(TextOf("CS_STANDINGS_EMPTY", TextOf("CS_STANDINGS_ORDER")));
    GoalView->SetNothingText(TextOf("CS_STANDINGS_EMPTY", TextOf("COMMON_GOAL")));
    MomView->SetNothingText(TextOf("CS_STANDINGS_EMPTY", TextOf("COMMON_MOM")));
}

// The numbers are set by the buttons and must match the enum order: 0 opens the fixtures, 1 the
// championship, 2 the squad. Other values do nothing.
void ChampionshipStandingsScene::OnClickButton(int destination) {
    enum { FixturesButton, ChampionshipButton, SquadButton };
    const auto scenes = GameSceneManager::Instance();
    if (destination == FixturesButton) scenes->ChangeScene(GameSceneName::ChampionshipFixtures);
    if (destination == ChampionshipButton) scenes->ChangeScene(GameSceneName::Championship);
    if (destination == SquadButton) ShowChampionshipSquad();
}

REGISTER_COMPONENT(ChampionshipStandingsScene)

}  // namespace game
