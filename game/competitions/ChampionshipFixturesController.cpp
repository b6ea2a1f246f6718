#include "game/competitions/ChampionshipFixturesController.h"

#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/competitions/SeasonPolling.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

void ChampionshipFixturesDateItem::Initialize(const DateTime& date, bool isCurrent) {
    DateText->SetText(date.ToString(TextOf("COMMON_DATE_MD")));
    if (!isCurrent) return;
    Tag->SetColor(ColorTypeExtensions::GetColor(ColorType::Common_Title));
    TextSetter::SetColor(DateText, ColorType::Non);
    DateText->SetColor({0, 0, 0});
}

engine::Routine ChampionshipFixturesController::OnStart() {
    if (GameSceneManager::Instance()->PrevSceneName() != GameSceneName::Championship)
        SoundLoadHelper::ChallnegeResultSoundLoad();
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    LoadingScope loading(LoadingScope::Kind::Lock);
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    // If a request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    if (!co_await SetUp()) co_return;
    SeasonObject->SetActive(CSMyUserData != nullptr);
    List->GetNothingText()->SetText(TextOf("CS_FIXTURES_NOTHING"));
    NoTournamentObject->GetInChildren<engine::Text>(true)->SetText(NoTournamentReason(CSMyUserData));
    CreateList();
    co_await engine::NextFrame();
    ScrollToCurrentMatch();
    // Wait up to 30 frames for the club emblems to load. Emblems that take longer appear later.
    for (int frames = 0; frames < 30 && !IsFixtureListReady(); ++frames) co_await engine::NextFrame();
    co_await SceneBase::OnStart();
}

engine::Routine ChampionshipFixturesController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {}, {BottomBlock},
                                                List->GetScrollRect(), true);
}

engine::Task<bool> ChampionshipFixturesController::SetUp() {
    auto message = MessageGetSeasonList::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;
    StartRoutine(SeasonPolling::ReloadOnChange(reply->championship_seasons, {}));
    CSSeasonData = SeasonToShow(reply->championship_seasons);
    if (CSSeasonData) CSMyUserData = FindSeasonEntry(*CSSeasonData, reply->championship_users);
    if (!CSMyUserData) co_return true;
    FixturesNameText->SetText(TextOf("CS_TOP_SEASON", CSSeasonData->id));
    FixturesBadgeImage->SetUp(CSMyUserData->division_rank);
    co_return co_await FetchMatches();
}

engine::Task<bool> ChampionshipFixturesController::FetchMatches() {
    const auto squads = TeamManager::Instance()->GetUserTeamListBySelection(TeamType::Championship);
    ChampionshipMatchLists lists(CSSeasonData->id);
    const auto group = co_await lists.GroupLeague();
    if (!group) co_return false;
    const auto groupProfiles = co_await FetchProfiles(group->match_members);
    if (!groupProfiles.HasValue()) co_return false;
    MatchItemDataList = ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(*group, CSMyUserData->id,
                                                                               groupProfiles, squads);
    if (!PlaysTournament(*CSSeasonData, *CSMyUserData)) co_return true;

    const auto tournament = co_await lists.Tournament();
    if (!tournament) co_return false;
    const auto profiles = co_await FetchProfiles(tournament->tournament_members);
    if (!profiles.HasValue()) co_return false;
    for (auto& row : ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(
             *tournament, CSMyUserData->id, profiles, squads, CSSeasonData->tournament_round))
        MatchItemDataList.push_back(std::move(row));
    co_return true;
}

// Fills the fixture list with the matches and a heading for each day.
void ChampionshipFixturesController::CreateList() {
    const auto container = List->GetContainer();
    const auto next = std::ranges::find(MatchItemDataList, false, &ChampionshipMatchFixtureItemData::IsOver);
    const auto nextDay = next != MatchItemDataList.end() && next->kickofftime
                             ? std::optional(next->kickofftime->Date())
                             : std::nullopt;
    std::optional<DateTime> day;
    for (const auto& row : MatchItemDataList) {
        if (row.kickofftime && (!day || row.kickofftime->Date() > *day)) {
            day = row.kickofftime->Date();
            engine::Instantiate<ChampionshipFixturesDateItem>("UI/Championship/Prefabs/FixtureDate",
                                                              container)
                ->Initialize(*day, day == nextDay);
        }
        FixtureItemComponentList.push_back(
            engine::Instantiate<ChampionshipFixturesItem>("UI/Championship/Prefabs/FixtureRow", container));
        FixtureItemComponentList.back()->SetUp(row);
    }
}

// Scrolls to the next match. The scroll position ranges from 1 (top) to 0 (bottom).
void ChampionshipFixturesController::ScrollToCurrentMatch() {
    const auto next = std::ranges::find(MatchItemDataList, false, &ChampionshipMatchFixtureItemData::IsOver);
    if (next == MatchItemDataList.end() || MatchItemDataList.size() < 2) return;
    const auto played = static_cast<float>(next - MatchItemDataList.begin());
    List->GetScrollRect()->SetVerticalPosition(1 - played / static_cast<float>(MatchItemDataList.size() - 1));
}

bool ChampionshipFixturesController::IsFixtureListReady() const {
    return std::ranges::all_of(FixtureItemComponentList,
                               [](const auto& row) { return row->IsInitializeComplate(); });
}

void ChampionshipFixturesController::OnClickButton(int num) {
    if (num == 2) return ShowChampionshipSquad();
    GameSceneManager::Instance()->ChangeScene(
        num == 0 ? GameSceneName::ChampionshipStandings : GameSceneName::Championship, nullptr, false, true,
        false);
}

// Tab with the tournament bracket

bool ChampionshipFixturesController::HasBracket() const {
    return CSMyUserData && ShowsTournament(*CSSeasonData, *CSMyUserData);
}

void ChampionshipFixturesController::OnClickToggle(engine::Ptr<SwitchSet> switchset) {
    const bool showsFixtures = switchset->GetActive() == static_cast<int>(CategorySelectionType::Fixture);
    FixturesObject->SetActive(showsFixtures);
    if (!showsFixtures && HasBracket() && std::exchange(FirstChange, false)) {
        StartRoutine(SetTournament());
        return;
    }
    TournamentObject->SetActive(!showsFixtures && IsDispTournament);
    NoTournamentObject->SetActive(!showsFixtures && !IsDispTournament);
}

engine::Routine ChampionshipFixturesController::SetTournament() {
    auto message = MessageGetTournamentResult::New({.championship_season_id = CSSeasonData->id,
                                                    .division = CSMyUserData->division_rank,
                                                    .group_ranking = CSMyUserData->group_ranking});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    IsDispTournament = !reply->championship_tournaments.empty();
    const bool isBracketSelected = !FixturesObject->ActiveSelf();
    TournamentObject->SetActive(isBracketSelected && IsDispTournament);
    NoTournamentObject->SetActive(isBracketSelected && !IsDispTournament);
    if (IsDispTournament)
        co_await TournamentController->SetTournamentResult(reply->championship_tournaments,
                                                           reply->tournament_members, true);
}

REGISTER_COMPONENT(ChampionshipFixturesDateItem)
REGISTER_COMPONENT(ChampionshipFixturesController)

}  // namespace game
