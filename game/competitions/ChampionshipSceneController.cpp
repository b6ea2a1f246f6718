#include "game/competitions/ChampionshipSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/competitions/ChampionshipDetailDialog.h"
#include "game/competitions/ChampionshipMatchRewardDialog.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/config/ConfigNumber.h"
#include "game/match/ReviewText.h"
#include "game/net/club/UserDataManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

struct PhaseState {
    const char* textKey;
    ColorType color;
};
constexpr PhaseState NotStarted{"CS_TOP_STILL_SEASON", ColorType::Championship_State_Yet};
constexpr PhaseState InProgress{"CS_TOP_IN_SEASON", ColorType::Championship_State_Now};
constexpr PhaseState Ended{"CS_TOP_SEASON_END", ColorType::Championship_State_End};

void ShowState(const engine::Ptr<engine::Text>& text, const PhaseState& state) {
    text->SetText(TextOf(state.textKey));
    TextSetter::SetColor(text, state.color);
}

PhaseState GroupStageState(SequencePhase phase) {
    if (phase == SequencePhase::SeasonStart) return NotStarted;
    return phase < SequencePhase::GroupLeagueResult ? InProgress : Ended;
}

PhaseState TournamentState(SequencePhase phase) {
    if (phase < SequencePhase::TournamentMatch) return NotStarted;
    return phase == SequencePhase::TournamentMatch ? InProgress : Ended;
}

// Opens another screen instead of the championship screen, which is still starting.
void OpenInstead(GameSceneName scene) {
    GameSceneManager::Instance()->ChangeScene(scene, nullptr, {.forcedChange = true});
}

using MatchRow = ChampionshipSceneController::MatchRow;

template <class Match>
List<ChampionshipUser> ClubsOf(const Match& match, const List<ChampionshipUser>& members) {
    return {FindMember(members, match.championship_user_id_home),
            FindMember(members, match.championship_user_id_away)};
}

// Return the match that the club has played most recently in the group league or in the tournament, or
// std::nullopt if there is none. `entryID` is the club's entry ID.
engine::Task<MatchRow> FindLastGroupMatch(std::shared_ptr<ChampionshipMatchLists> lists, int entryID) {
    const auto league = co_await lists->GroupLeague();
    const auto match = league ? LastGroupMatch(league->championship_matches) : nullptr;
    if (!match) co_return std::nullopt;

    // Create the row of this match only, because the other rows would need the profiles of all opponents.
    auto lastMatchOnly = *league;
    lastMatchOnly.championship_matches = {match};
    const auto profiles = co_await FetchProfiles(ClubsOf(*match, league->match_members));
    const auto rows =
        ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(lastMatchOnly, entryID, profiles, {});
    if (rows.empty()) co_return std::nullopt;
    co_return rows.front();
}

engine::Task<MatchRow> FindLastTournamentMatch(std::shared_ptr<ChampionshipMatchLists> lists, int entryID) {
    const auto tournament = co_await lists->Tournament();
    const auto match = tournament ? LastTournamentMatch(tournament->championship_tournaments) : nullptr;
    if (!match) co_return std::nullopt;

    constexpr int finalRound = 0;  // only determines the name of the match, which isn't displayed
    auto lastMatchOnly = *tournament;
    lastMatchOnly.championship_tournaments = {match};
    const auto profiles = co_await FetchProfiles(ClubsOf(*match, tournament->tournament_members));
    const auto rows = ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(lastMatchOnly, entryID, profiles,
                                                                             {}, finalRound);
    if (rows.empty()) co_return std::nullopt;
    co_return rows.front();
}

}  // namespace

// If a request fails, the screen stays hidden, and an error dialog returns the player to the title screen.
engine::Routine ChampionshipSceneController::OnStart() {
    auto header = CommonHeaderController::Instance();
    constexpr bool backgroundVisible = true, footerVisible = true;
    header->SetupHeaderVisibleAndBackground(backgroundVisible, BackImage, footerVisible);
    header->SetupFooterMessage(GameManager::Instance()->MarqueeTextList);
    if (auto limit = ParseConfigInt(ConfigDatabase::GetConfig<std::string>("CS_TEAM_CHANGE_TIMELIMIT")))
        SettingTimeLimit = *limit;

    auto message = MessageGetSeasonList::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;

    CSSeasonData = CurrentSeason(reply->championship_seasons);
    CSUserList = reply->championship_users;
    if (CSSeasonData) CSUserData = FindSeasonEntry(*CSSeasonData, CSUserList);
    if (!CSUserData) {
        const bool hasJoined = co_await JoinSeason();
        if (!hasJoined) co_return;
    }
    GameManager::Instance()->IsExclusionNoticeDue = false;

    matchLists = std::make_shared<ChampionshipMatchLists>(CSSeasonData->id);
    co_await SetSeasonData();
    co_await SceneBase::OnStart();

    co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_CHAMPION, TutorialType::SubDialog);
    co_await SetupMatchReward();
}

engine::Routine ChampionshipSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {.lefts = {LeftBlock}, .rights = {RightBlock}});
}

// Functions that enter the club in the current season

// Asks the player to join the championship. If the club can't or doesn't join, returns false and opens
// another screen, usually the home screen.
engine::Task<bool> ChampionshipSceneController::JoinSeason() {
    if (const auto obstacle = ObstacleToJoining()) {
        co_await CommonDialog::ShowMessage(*obstacle);
    } else {
        const bool wantsToJoin = co_await CommonDialog::Ask(TextOf("CS_TOP_JOIN_TEXT"));
        if (wantsToJoin) co_return co_await SendEntry();
    }
    OpenInstead(GameSceneName::Home);
    co_return false;
}

// Returns a message that explains why the club can't join the season, or std::nullopt if it can.
std::optional<std::string> ChampionshipSceneController::ObstacleToJoining() const {
    const int requiredLevel = ConfigDatabase::GetConfigKeyInt("CS_REQUIRED_LV_TO_JOIN");
    if (!CSSeasonData || !IsOpenForEntries(*CSSeasonData)) return TextOf("CS_TOP_PREPARTION_TEXT");

    const auto player = UserDataManager::Instance()->UserData;
    if (!player || player->level < requiredLevel) return TextOf("CS_TOP_LEVEL_NOT_JOIN_CSTOP", requiredLevel);
    return std::nullopt;
}

// Enters the club in the season. Returns false if this fails. If no more clubs can enter, also opens another
// screen.
engine::Task<bool> ChampionshipSceneController::SendEntry() {
    auto message = MessageJoinChampionship::New({.championship_season_id = CSSeasonData->id});
    co_await message->Send();
    const auto reply = message->ReceiveData();
    if (reply && reply->championship_user) {
        CSUserData = reply->championship_user;
        CSUserList.push_back(CSUserData);
        co_return true;
    }
    if (!message->IsChampionShipNumOver) co_return false;

    // The server refuses a retry if the club has already joined the season with the first request. Reopen the
    // screen to check.
    if (message->IsRetry) {
        OpenInstead(GameSceneName::Championship);
        co_return false;
    }

    co_await CommonDialog::ShowMessage(TextOf("ERROR_CHAMPIONSHIP_FIXED_NUMBER_CS_TOP"));
    OpenInstead(GameSceneName::Home);
    co_return false;
}

// Functions that display the current season, the next match and the last match

engine::Routine ChampionshipSceneController::SetSeasonData() {
    const int division = CSUserData->division_rank;
    SeasonTitleText->SetText(TextOf("CS_TOP_SEASON", CSSeasonData->id));
    DivisionText->SetText(IsBeginner(*CSUserData) ? CommonDisplay::GetGroupLeagueName(division)
                                                  : CommonDisplay::DivisionText(division));
    BadgeImage->SetUp(division);
    SetChampionshipStateTexts();
    ShowGroupResults();

    const bool hasTournament = CanViewTournament(*CSSeasonData, *CSUserData);
    TournamentStateObj->SetActive(hasTournament);
    NoTournamentText->Object()->SetActive(!hasTournament);
    NoTournamentText->SetText(NoTournamentReason(CSUserData));
    TournamentNowText->SetText(TextOf("CS_TOURNAMENT_GROUP", CSUserData->group_ranking));
    TournamentRankText->SetText("");  // until ShowTournamentProgress has received the match list

    co_await ShowNextMatch();
    if (hasTournament) co_await ShowTournamentProgress();
    co_await SetLastMatchData();
}

// Shows whether the group stage and the tournament are yet to start, in progress or over. If the phase of the
// season is unknown, the labels keep the text from the scene file.
void ChampionshipSceneController::SetChampionshipStateTexts() {
    const SequencePhase phase = PhaseOf(*CSSeasonData);
    const bool isPhaseKnown = phase >= SequencePhase::SeasonStart;
    GroupStateObj->SetActive(phase != SequencePhase::SeasonStart);
    if (isPhaseKnown) ShowState(GroupStateText, GroupStageState(phase));

    if (IsBeginner(*CSUserData))
        ShowState(TournamentStateText, NotStarted);  // beginners don't take part in the tournament
    else if (isPhaseKnown)
        ShowState(TournamentStateText, TournamentState(phase));
}

void ChampionshipSceneController::ShowGroupResults() {
    GroupRankObj->SetActive(!IsBeginner(*CSUserData));
    const int rank = std::max(1, CSUserData->group_ranking);
    GroupRankNumText->SetText(
        CommonDisplay::GetRankingText(rank, CommonDisplay::RankingDisplayType::GroupLeague));
    GroupWinNumText->SetText(std::to_string(CSUserData->win_num));
    GroupDrawNumText->SetText(std::to_string(CSUserData->draw_num));
    GroupLoseNumText->SetText(std::to_string(CSUserData->lose_num));
}

engine::Routine ChampionshipSceneController::ShowTournamentProgress() {
    const auto list = co_await matchLists->Tournament();
    if (!list) co_return;
    TournamentRankText->SetText(
        TournamentProgress(*list, CSUserData->tournament_ranking, CSSeasonData->tournament_round));
}

engine::Routine ChampionshipSceneController::ShowNextMatch() {
    const auto match = co_await matchLists->SelectNextMatch(CSSeasonData, CSUserData);
    if (!match) {
        NextMatchPanel->ShowMessage(TextOf("CS_NEXT_MATCH_NOTHING"));
        co_return;
    }
    NextMatchTime = match->ServerTime;
    const auto profiles = co_await FetchProfiles({match->Home, match->Away});

    NextMatchPanel->ShowMatch(match->Title, match->KickOffText());
    using Side = HomeMatchPanel::Side;
    auto showClub = [&](Side side, Emblems emblem, const std::shared_ptr<ChampionshipUser>& entry, int ovr) {
        ChampionshipClub& club = ClubOf(emblem);
        club = ChampionshipClub::Of(entry, profiles);
        NextMatchPanel->ShowClub(
            side, {.name = club.Name, .emblemId = club.EmblemID, .ovr = ovr, .rank = match->RankText(entry)});
    };
    showClub(Side::Home, Emblems::NextHome, match->Home, match->HomeOver);
    showClub(Side::Away, Emblems::NextAway, match->Away, match->AwayOver);
}

// Finds the club's last match and shows it, or shows that the club hasn't played yet.
engine::Routine ChampionshipSceneController::SetLastMatchData() {
    lastMatch = co_await FindLastMatch();
    LastContentObj->SetActive(lastMatch.has_value());
    LastNoMatchObj->SetActive(!lastMatch);
    if (!lastMatch) co_return;

    ClubOf(Emblems::LastHome) = lastMatch->Home;
    ClubOf(Emblems::LastAway) = lastMatch->Away;
    LastHomeTeamNameText->SetText(lastMatch->Home.Name);
    LastAwayTeamNameText->SetText(lastMatch->Away.Name);
    LastHomeTeamEmblem->SetUp(lastMatch->Home.EmblemID, CameraSetter::DepthType::Non);
    LastAwayTeamEmblem->SetUp(lastMatch->Away.EmblemID, CameraSetter::DepthType::Non);

    LastScore->Initialze(lastMatch->Homescore, lastMatch->Awayscore);
    LastResult->Initialze(lastMatch->ResultType);
    LastMatchReviewButtonsObject->SetActive(!lastMatch->IsForfeited);
}

engine::Task<MatchRow> ChampionshipSceneController::FindLastMatch() {
    for (const LastMatchSource source : LastMatchSourcesOf(*CSSeasonData, *CSUserData)) {
        MatchRow match;
        switch (source) {
            case LastMatchSource::GroupLeague:
                match = co_await FindLastGroupMatch(matchLists, CSUserData->id);
                break;
            case LastMatchSource::Tournament:
                match = co_await FindLastTournamentMatch(matchLists, CSUserData->id);
                break;
            case LastMatchSource::PreviousSeason:
                match = co_await FindLastMatchOfPreviousSeason();
                break;
        }
        if (match) co_return match;
    }
    co_return std::nullopt;
}

engine::Task<MatchRow> ChampionshipSceneController::FindLastMatchOfPreviousSeason() {
    const auto entry = FindPreviousEntry(*CSUserData, CSUserList);
    if (!entry) co_return std::nullopt;

    // Each season ends with the tournament, in which all clubs except beginners take part.
    const auto lists = std::make_shared<ChampionshipMatchLists>(entry->championship_season_id);
    if (IsBeginner(*entry)) co_return co_await FindLastGroupMatch(lists, entry->id);
    co_return co_await FindLastTournamentMatch(lists, entry->id);
}

// Shows the cash earned since the player last opened this screen, and updates the balance in the header.
engine::Routine ChampionshipSceneController::SetupMatchReward() {
    auto message = MessageReceiveMatchReward::New();
    message->IsRefusalExpected = true;
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply || reply->match_rewards.empty()) co_return;

    for (const auto& reward : reply->match_rewards)
        co_await ChampionshipMatchRewardDialog::Generate(*reward)->Show();
    constexpr bool isUpdateHeader = true;
    UserDataManager::Instance()->UpdataUserPoint(reply->user_point, isUpdateHeader);
}

// Button handlers

void ChampionshipSceneController::OnClickInfoButton() {
    ChampionshipDetailDialog::Generate()->RequestBegin();
}

void ChampionshipSceneController::OnClickFixturesButton() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ChampionshipFixtures);
}

void ChampionshipSceneController::OnClickStandingsButton() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ChampionshipStandings);
}

void ChampionshipSceneController::OnClickViewMatchOrSquadButton() {
    RunIfIdle(SetAndGoChampionshipSquadScene(NextMatchTime));
}

void ChampionshipSceneController::OnClickReplayButton() {
    if (lastMatch)
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, lastMatch->ToReplay(),
                                                  {.updateHeader = false});
}

void ChampionshipSceneController::OnClickReviewButton() {
    if (lastMatch) RunIfIdle(ReviewText::Show(lastMatch->Review));
}

void ChampionshipSceneController::OnClickEmblem(int emblem) {
    if (emblem >= 0 && emblem < static_cast<int>(std::size(clubs))) clubs[emblem].ShowProfile();
}

REGISTER_COMPONENT(ChampionshipSceneController)

}  // namespace game
