#include "game/competitions/ChampionshipStandingsScene.h"

#include "engine/core/Register.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/competitions/SeasonPolling.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

constexpr int ElevenTab = 3;  // index of the "best eleven" tab, disabled until the group stage is over

engine::Routine ChampionshipStandingsScene::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    if (GameSceneManager::Instance()->PrevSceneName() != GameSceneName::Championship) {
        LoadingScope loading(LoadingScope::Kind::Lock);
        SoundLoadHelper::ChallnegeResultSoundLoad();
        co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    }

    co_await engine::NextFrame();  // the tabs are created in the first frame
    Tabs->Get<SwitchSet>()->GetToggle(ElevenTab)->SetInteractable(false);
    co_await SceneBase::OnStart();
    StartRoutine(SetUp());
}

engine::Routine ChampionshipStandingsScene::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {}, {BottomBlock}, nullptr, true);
}

// Fetches the data and fills the tables. If a request fails, the tables stay empty, and an error dialog is
// shown.
engine::Routine ChampionshipStandingsScene::SetUp() {
    auto message = MessageGetSeasonList::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    StartRoutine(SeasonPolling::ReloadOnChange(reply->championship_seasons, {}));

    const auto season = SeasonToShow(reply->championship_seasons);
    const auto entry = season ? FindSeasonEntry(*season, reply->championship_users) : nullptr;
    ChampionshipGroupTables tables;
    // Beginners play in a league without standings, so their tables stay empty.
    if (entry && !IsBeginner(*entry)) {
        FixturesNameText->SetText(TextOf("CS_TOP_SEASON", season->id));
        FixturesBadgeImage->SetUp(entry->division_rank);
        FixturesBadgeImage->Object()->SetActive(true);

        const SequencePhase phase = PhaseOf(*season);
        const auto fetched = co_await ChampionshipGroupTables::Fetch(season->id, phase);
        if (!fetched) co_return;
        tables = *fetched;
        const bool hasBestEleven = phase >= SequencePhase::GroupLeagueResult;
        Tabs->Get<SwitchSet>()->GetToggle(ElevenTab)->SetInteractable(hasBestEleven);
    }

    FillTables(tables);
    LoadingIndicator->SetActive(false);
    Tabs->Show();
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

void ChampionshipStandingsScene::OnClickButton(int destination) {
    enum { FixturesButton = 0, SquadButton = 2 };
    if (destination == SquadButton) return ShowChampionshipSquad();
    const auto scene =
        destination == FixturesButton ? GameSceneName::ChampionshipFixtures : GameSceneName::Championship;
    GameSceneManager::Instance()->ChangeScene(scene);
}

REGISTER_COMPONENT(ChampionshipStandingsScene)

}  // namespace game
