/*
 * Runs the championship screen with two tabs, the club's fixtures and the tournament bracket.
 * OnStart loads the season, the club's entry and its matches, builds the list and scrolls to the
 * next match. The bracket isn't requested until the player opens its tab. These steps share
 * CSSeasonData and CSMyUserData, which SetUp must fill first. If the club has no entry, the list
 * stays empty and the bracket tab shows a message.
 */
#include "game/competitions/ChampionshipFixturesController.h"

#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/competitions/ResultMusic.h"
#include "game/core/TextManager.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

// `isCurrent` highlights the day of the next unplayed match, which isn't necessarily today.
void ChampionshipFixturesDateItem::Initialize(const DateTime& date, bool isCurrent) {
    DateText->SetText(Join(date.Month(), "/", date.Day()));
    if (!isCurrent) return;
    Tag->SetColor(ColorTypeExtensions::GetColor(ColorType::Common_Title));
    TextSetter::SetColor(DateText, ColorType::Non);  // keeps the TextSetter from restoring its own colour
    DateText->SetColor({0, 0, 0});
}

engine::Routine ChampionshipFixturesController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    LoadingScope loading(LoadingScope::Kind::Lock);
    co_await StartResultMusic();

    // If a request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    if (!co_await SetUp()) co_return;

    SeasonObject->SetActive(CSMyUserData != nullptr);
    List->GetNothingText()->SetText(TextOf("CS_FIXTURES_NOTHING"));
    NoTournamentObject->GetInChildren<engine::Text>(true)->SetText(NoTournamentReason(CSMyUserData));
    CreateList();
    co_await engine::NextFrame();  // the list can't scroll until its rows have been laid out
    ScrollToCurrentMatch();

    // Give the club emblems some time to load. Emblems that take longer appear later.
    constexpr int maxFrames = 30;
    // Stops early once all rows are ready, and doesn't wait at all if there are no rows.
    for (int frames = 0; frames < maxFrames && !IsFixtureListReady(); ++frames) co_await engine::NextFrame();
    // Comes last because the screen stays hidden until then.
    co_await SceneBase::OnStart();
}

engine::Routine ChampionshipFixturesController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(
        this, {.uppers = {UpperBlock}, .centers = {BottomBlock}, .list = List->GetScrollRect()});
}

// Loads the data for the screen. Returns false only if a request fails; a missing season or entry
// counts as success and leaves the list of matches empty.
engine::Task<bool> ChampionshipFixturesController::SetUp() {
    auto message = MessageGetSeasonList::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;

    CSSeasonData = SeasonToShow(reply->championship_seasons);
    if (CSSeasonData) CSMyUserData = FindSeasonEntry(*CSSeasonData, reply->championship_users);
    // The entry is looked up only within a season, so code that has checked CSMyUserData can also
    // use CSSeasonData.
    if (!CSMyUserData) co_return true;  // the club has no matches

    FixturesNameText->SetText(TextOf("CS_TOP_SEASON", CSSeasonData->id));
    FixturesBadgeImage->SetUp(CSMyUserData->division_rank);
    co_return co_await FetchMatches();
}

// Fills MatchItemDataList with the group matches, followed by any tournament matches. Needs both
// the season and the club's entry. NextMatch, the day headings and the scroll position all depend
// on this order.
engine::Task<bool> ChampionshipFixturesController::FetchMatches() {
    const auto squads = TeamManager::Instance()->GetUserTeamListBySelection(TeamType::Championship);
    ChampionshipMatchLists lists(CSSeasonData->id);

    const auto group = co_await lists.GroupLeague();
    if (!group) co_return false;
    const auto groupProfiles = co_await FetchProfiles(group->match_members);
    // A group without any player profiles still passes, because its list is empty but has a value.
    if (!groupProfiles.HasValue()) co_return false;
    MatchItemDataList = ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(*group, CSMyUserData->id,
                                                                               groupProfiles, squads);
    // For a club that isn't in the tournament, the group matches are the complete list.
    if (!PlaysTournament(*CSSeasonData, *CSMyUserData)) co_return true;

    const auto tournament = co_await lists.Tournament();
    if (!tournament) co_return false;
    const auto tournamentProfiles = co_await FetchProfiles(tournament->tournament_members);
    if (!tournamentProfiles.HasValue()) co_return false;
    const auto tournamentMatches = ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(
        *tournament, CSMyUserData->id, tournamentProfiles, squads, CSSeasonData->tournament_round);
    MatchItemDataList.insert(MatchItemDataList.end(), tournamentMatches.begin(), tournamentMatches.end());
    co_return true;
}

// Returns the first match that hasn't been played yet, or the end of the list if there is none.
ChampionshipFixturesController::Matches::const_iterator ChampionshipFixturesController::NextMatch() const {
    return std::ranges::find(MatchItemDataList, false, &ChampionshipMatchFixtureItemData::IsOver);
}

// Returns nullopt if all matches are over, or if the next one has no kick-off time. In both cases,
// no heading is highlighted.
std::optional<DateTime> ChampionshipFixturesController::NextKickOff() const {
    const auto match = NextMatch();
    return match != MatchItemDataList.end() ? match->kickofftime : std::nullopt;
}

// Fills the fixture list with the matches and a heading for each day.
void ChampionshipFixturesController::CreateList() {
    const auto nextKickOff = NextKickOff();
    const auto container = List->GetContainer();
    std::optional<DateTime> day;
    for (const auto& match : MatchItemDataList) {
        // Matches on May 3 at 10:00, May 3 at 18:00 and May 4 get two headings, above the first
        // and the third. A match without a kick-off time stays under the previous heading.
        const bool startsNewDay = match.kickofftime && (!day || match.kickofftime->Date() > *day);
        if (startsNewDay) {
            day = match.kickofftime->Date();
            auto heading = engine::Instantiate<ChampionshipFixturesDateItem>(
                "UI/Championship/Prefabs/FixtureDate", container);
            heading->Initialize(*day, nextKickOff && *day == nextKickOff->Date());
        }

        auto row =
            engine::Instantiate<ChampionshipFixturesItem>("UI/Championship/Prefabs/FixtureRow", container);
        row->SetUp(match.AsListed());
        // Kept so that IsFixtureListReady can check the rows.
        FixtureItemComponentList.push_back(row);
    }
}

void ChampionshipFixturesController::ScrollToCurrentMatch() {
    const auto nextMatch = NextMatch();
    // If all matches are over, the list isn't scrolled. With a single match, lastIndex would be 0
    // and the division below would fail to give a valid position.
    if (nextMatch == MatchItemDataList.end() || MatchItemDataList.size() < 2) return;
    // The scroll position ranges from 1 (top) to 0 (bottom).
    const auto index = static_cast<float>(nextMatch - MatchItemDataList.begin());
    const auto lastIndex = static_cast<float>(MatchItemDataList.size() - 1);
    // For the third of five matches, this is 1 - 2 / 4 = 0.5. The day headings aren't counted, so
    // the position is approximate.
    List->GetScrollRect()->SetVerticalPosition(1 - index / lastIndex);
}

bool ChampionshipFixturesController::IsFixtureListReady() const {
    return std::ranges::all_of(FixtureItemComponentList,
                               [](const auto& row) { return row->IsInitializeComplate(); });
}

void ChampionshipFixturesController::OnClickButton(int num) {
    // The buttons pass their number in this order, starting from 0. Other numbers do nothing.
    enum { StandingsButton, ChampionshipButton, SquadButton };
    const auto scenes = GameSceneManager::Instance();
    if (num == StandingsButton) scenes->ChangeScene(GameSceneName::ChampionshipStandings);
    if (num == ChampionshipButton) scenes->ChangeScene(GameSceneName::Championship);
    if (num == SquadButton) ShowChampionshipSquad();
}

// Tab with the tournament bracket

bool ChampionshipFixturesController::HasBracket() const {
    // Also guards SetTournament, which uses the season and the entry without checking them.
    return CSMyUserData && CanViewTournament(*CSSeasonData, *CSMyUserData);
}

void ChampionshipFixturesController::OnClickToggle(engine::Ptr<SwitchSet> switchset) {
    const bool showsFixtures = switchset->GetActive() == static_cast<int>(CategorySelectionType::Fixture);
    FixturesObject->SetActive(showsFixtures);

    // Fetch the bracket when the player opens its tab for the first time.
    const bool needsBracket = !showsFixtures && HasBracket() && FirstChange;
    if (needsBracket) {
        // Cleared before the request starts, so that switching tabs while waiting doesn't send a
        // second one.
        FirstChange = false;
        StartRoutine(SetTournament());  // opens the tab when the bracket has been received
    } else {
        UpdateTournamentTab();
    }
}

// Shows the bracket, or a message if there is none. Hides both while the fixture list is open.
void ChampionshipFixturesController::UpdateTournamentTab() {
    // Reads the open tab from FixturesObject, so OnClickToggle must show or hide that object
    // first.
    const bool isOpen = !FixturesObject->ActiveSelf();
    TournamentObject->SetActive(isOpen && IsDispTournament);
    NoTournamentObject->SetActive(isOpen && !IsDispTournament);
}

// Requests the tournament, decides between the bracket and the message, and fills the bracket if
// there is one. If the request fails, the tab isn't updated.
engine::Routine ChampionshipFixturesController::SetTournament() {
    auto message = MessageGetTournamentResult::New({.championship_season_id = CSSeasonData->id,
                                                    .division = CSMyUserData->division_rank,
                                                    .group_ranking = CSMyUserData->group_ranking});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;

    // This bracket is built just to find out whether there is one: Of returns nullopt until a
    // match has been played.
    IsDispTournament =
        ChampionshipBracket::Of(reply->championship_tournaments, reply->tournament_members).has_value();
    // The player may have returned to the fixtures during the request. In that case, this keeps
    // the bracket hidden until its tab is opened again.
    UpdateTournamentTab();
    if (!IsDispTournament) co_return;

    constexpr bool opensProfiles = true;
    co_await TournamentController->SetTournamentResult(reply->championship_tournaments,
                                                       reply->tournament_members, opensProfiles);
}

REGISTER_COMPONENT(ChampionshipFixturesDateItem)
REGISTER_COMPONENT(ChampionshipFixturesController)

}  // namespace game
