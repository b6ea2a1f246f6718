#include "game/competitions/ChampionshipSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/competitions/ChampionshipDetailDialog.h"
#include "game/competitions/ChampionshipMatchRewardDialog.h"
#include "game/competitions/SeasonPolling.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/config/ConfigNumber.h"
#include "game/match/ReviewText.h"
#include "game/net/club/UserDataManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/MenuUtility.h"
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
    const char* text;
    ColorType color;
};
constexpr PhaseState NotStarted{"CS_TOP_STILL_SEASON", ColorType::Championship_State_Yet};
constexpr PhaseState InProgress{"CS_TOP_IN_SEASON", ColorType::Championship_State_Now};
constexpr PhaseState Ended{"CS_TOP_SEASON_END", ColorType::Championship_State_End};

void ShowState(const engine::Ptr<engine::Text>& text, const PhaseState& state) {
    text->SetText(TextOf(state.text));
    TextSetter::SetColor(text, state.color);
}

}  // namespace

// If a request fails, the screen stays hidden, and an error dialog returns the player to the title screen.
engine::Routine ChampionshipSceneController::OnStart() {
    auto header = CommonHeaderController::Instance();
    header->SetupHeaderVisibleAndBackground(true, BackImage, true);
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
    if (!CSUserData && !co_await JoinSeason()) co_return;

    matchLists = std::make_shared<ChampionshipMatchLists>(CSSeasonData->id);
    co_await SetSeasonData();
    co_await SceneBase::OnStart();

    co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_CHAMPION, TutorialType::SubDialog);
    co_await SetupMatchReward();
    StartRoutine(SeasonPolling::ReloadOnChange(reply->championship_seasons,
                                               MenuUtility::ConvertServerTimeToClientTime(NextMatchTime)));
}

engine::Routine ChampionshipSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {}, {LeftBlock}, {RightBlock}, {}, nullptr, true);
}

// Asks the player to join the championship. If the club can't or doesn't join, returns false and opens
// another screen, usually the home screen.
engine::Task<bool> ChampionshipSceneController::JoinSeason() {
    const int level = ConfigDatabase::GetConfigKeyInt("CS_REQUIRED_LV_TO_JOIN");
    const auto player = UserDataManager::Instance()->UserData;
    if (!CSSeasonData || !IsOpenForEntries(*CSSeasonData)) {
        co_await CommonDialog::ShowMessage(TextOf("CS_TOP_PREPARTION_TEXT"));
    } else if (!player || player->level < level) {
        co_await CommonDialog::ShowMessage(TextOf("CS_TOP_LEVEL_NOT_JOIN_CSTOP", level));
    } else if (co_await CommonDialog::Ask(TextOf("CS_TOP_JOIN_TEXT"))) {
        auto message = MessageJoinChampionship::New({.championship_season_id = CSSeasonData->id});
        co_await message->Send();
        if (auto reply = message->ReceiveData(); reply && reply->championship_user) {
            CSUserData = reply->championship_user;
            CSUserList.push_back(CSUserData);
            co_return true;
        }
        if (!message->IsChampionShipNumOver && !message->IsNotJoinSeason) co_return false;
        // The server refuses a retry if the club has already joined the season with the first request. Reopen
        // the screen to check.
        if (message->IsRetry) {
            GameSceneManager::Instance()->ChangeScene(GameSceneName::Championship, nullptr, false, true,
                                                      true);
            co_return false;
        }
        co_await CommonDialog::ShowMessage(TextOf(
            message->IsNotJoinSeason ? "CS_TOP_ENTRY_CLOSED" : "ERROR_CHAMPIONSHIP_FIXED_NUMBER_CS_TOP"));
    }
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Home, nullptr, false, true, true);
    co_return false;
}

// Functions that display the current season, the next match and the last match

engine::Routine ChampionshipSceneController::SetSeasonData() {
    const bool isBeginner = IsBeginner(*CSUserData);
    SeasonTitleText->SetText(TextOf("CS_TOP_SEASON", CSSeasonData->id));
    DivisionText->SetText(isBeginner ? CommonDisplay::GetGroupLeagueName(CSUserData->division_rank)
                                     : CommonDisplay::DivisionText(CSUserData->division_rank));
    BadgeImage->SetUp(CSUserData->division_rank);
    SetChampionshipStateTexts();
    GroupRankObj->SetActive(!isBeginner);
    GroupRankNumText->SetText(TextOf("CS_LEAGUE_RESULT_RANK_SUFF", std::max(1, CSUserData->group_ranking)));
    GroupWinNumText->SetText(std::to_string(CSUserData->win_num));
    GroupDrawNumText->SetText(std::to_string(CSUserData->draw_num));
    GroupLoseNumText->SetText(std::to_string(CSUserData->lose_num));
    const bool hasTournament = ShowsTournament(*CSSeasonData, *CSUserData);
    TournamentStateObj->SetActive(hasTournament);
    NoTournamentText->Object()->SetActive(!hasTournament);
    NoTournamentText->SetText(NoTournamentReason(CSUserData));
    TournamentNowText->SetText(TextOf("CS_TOURNAMENT_GROUP", CSUserData->group_ranking));
    TournamentRankText->SetText("");
    co_await SetNextMatch();
    if (hasTournament)
        if (const auto list = co_await matchLists->Tournament())
            TournamentRankText->SetText(
                TournamentProgress(*list, CSUserData->tournament_ranking, CSSeasonData->tournament_round));
    co_await SetLastMatchData();
}

// Shows whether the group stage and the tournament are yet to start, in progress or over. If the phase of the
// season is unknown, the labels keep the text from the scene file.
void ChampionshipSceneController::SetChampionshipStateTexts() {
    using enum SequencePhase;
    const SequencePhase phase = PhaseOf(*CSSeasonData);
    const bool isBeginner = IsBeginner(*CSUserData);
    GroupStateObj->SetActive(phase != SeasonStart);
    if (phase >= SeasonStart)
        ShowState(GroupStateText, phase == SeasonStart        ? NotStarted
                                  : phase < GroupLeagueResult ? InProgress
                                                              : Ended);
    if (phase >= SeasonStart || isBeginner)
        ShowState(TournamentStateText, isBeginner || phase < TournamentMatch ? NotStarted
                                       : phase == TournamentMatch            ? InProgress
                                                                             : Ended);
}

engine::Routine ChampionshipSceneController::SetNextMatch() {
    const auto next = co_await matchLists->FindNextMatch(CSSeasonData, CSUserData);
    if (!next) {
        NextMatchPanel->ShowMessage(TextOf("CS_NEXT_MATCH_NOTHING"));
        co_return;
    }
    NextMatchTime = next->ServerTime;
    const auto profiles = co_await FetchProfiles({next->Home, next->Away});
    auto show = [&](Emblems emblem, const std::shared_ptr<ChampionshipUser>& entry, int ovr) {
        const auto& club = clubs[static_cast<int>(emblem)] = ChampionshipClub::Of(entry, profiles);
        NextMatchPanel->ShowClub(
            emblem == Emblems::NextHome ? HomeMatchPanel::Side::Home : HomeMatchPanel::Side::Away,
            {club.Name, club.EmblemID, ovr, next->RankText(entry)});
    };
    NextMatchPanel->ShowMatch(next->Title, next->KickOffText());
    show(Emblems::NextHome, next->Home, next->HomeOver);
    show(Emblems::NextAway, next->Away, next->AwayOver);
}

engine::Routine ChampionshipSceneController::SetLastMatchData() {
    lastMatch = co_await FindLastMatch();
    LastContentObj->SetActive(lastMatch.has_value());
    LastNoMatchObj->SetActive(!lastMatch);
    if (!lastMatch) co_return;
    clubs[static_cast<int>(Emblems::LastHome)] = lastMatch->Home;
    clubs[static_cast<int>(Emblems::LastAway)] = lastMatch->Away;
    LastHomeTeamNameText->SetText(lastMatch->Home.Name);
    LastAwayTeamNameText->SetText(lastMatch->Away.Name);
    LastHomeTeamEmblem->SetUp(lastMatch->Home.EmblemID, CameraSetter::DepthType::Non);
    LastAwayTeamEmblem->SetUp(lastMatch->Away.EmblemID, CameraSetter::DepthType::Non);
    LastScore->Initialze(lastMatch->Homescore, lastMatch->Awayscore);
    LastResult->Initialze(lastMatch->ResultType);
    LastMatchReviewButtonsObject->SetActive(!lastMatch->IsForfeited);
}

engine::Task<ChampionshipSceneController::MatchRow> ChampionshipSceneController::FindLastMatch() {
    for (LastMatchSource source : LastMatchSourcesOf(*CSSeasonData, *CSUserData)) {
        auto lists = matchLists;
        auto entry = CSUserData;
        if (source == LastMatchSource::PreviousSeason) {
            entry = FindPreviousEntry(*CSUserData, CSUserList);
            if (!entry) continue;
            lists = std::make_shared<ChampionshipMatchLists>(entry->championship_season_id);
            source = IsBeginner(*entry) ? LastMatchSource::GroupLeague : LastMatchSource::Tournament;
        }
        if (auto row = co_await LastMatchOf(lists, entry, source)) co_return row;
    }
    co_return std::nullopt;
}

// Returns the match that the club has played most recently in the given competition, or std::nullopt if there
// is none.
engine::Task<ChampionshipSceneController::MatchRow> ChampionshipSceneController::LastMatchOf(
    Lists lists, std::shared_ptr<ChampionshipUser> entry, LastMatchSource source) {
    auto clubsOf = [](const auto& match, const List<ChampionshipUser>& members) {
        return List<ChampionshipUser>{FindMember(members, match.championship_user_id_home),
                                      FindMember(members, match.championship_user_id_away)};
    };
    ChampionshipFixtureApiHelper::Rows rows;
    if (source == LastMatchSource::Tournament) {
        const auto list = co_await lists->Tournament();
        const auto last = list ? LastTournamentMatch(list->championship_tournaments) : nullptr;
        if (!last) co_return std::nullopt;
        auto lastMatchOnly = *list;
        lastMatchOnly.championship_tournaments = {last};
        const auto profiles = co_await FetchProfiles(clubsOf(*last, lastMatchOnly.tournament_members));
        rows =
            ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(lastMatchOnly, entry->id, profiles, {}, 0);
    } else {
        const auto list = co_await lists->GroupLeague();
        const auto last = list ? LastGroupMatch(list->championship_matches) : nullptr;
        if (!last) co_return std::nullopt;
        auto lastMatchOnly = *list;
        lastMatchOnly.championship_matches = {last};
        const auto profiles = co_await FetchProfiles(clubsOf(*last, lastMatchOnly.match_members));
        rows = ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(lastMatchOnly, entry->id, profiles, {});
    }
    if (rows.empty()) co_return std::nullopt;
    co_return rows.front();
}

engine::Routine ChampionshipSceneController::SetupMatchReward() {
    auto message = MessageReceiveMatchReward::New();
    message->IsRefusalExpected = true;
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    for (const auto& reward : reply->match_rewards)
        co_await ChampionshipMatchRewardDialog::Generate(*reward)->Show();
    UserDataManager::Instance()->UpdataUserPoint(reply->user_point, true);
}

// Button handlers

void ChampionshipSceneController::OnClickInfoButton() {
    ChampionshipDetailDialog::Generate()->RequestBegin();
}

void ChampionshipSceneController::OnClickFixturesButton() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ChampionshipFixtures, nullptr, false, true,
                                              false);
}

void ChampionshipSceneController::OnClickStandingsButton() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ChampionshipStandings, nullptr, false, true,
                                              false);
}

void ChampionshipSceneController::OnClickViewMatchOrSquadButton() {
    RunIfIdle(SetAndGoChampionshipSquadScene(NextMatchTime));
}

void ChampionshipSceneController::OnClickReplayButton() {
    if (lastMatch)
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, lastMatch->ToReplay(), false, false,
                                                  false);
}

void ChampionshipSceneController::OnClickReviewButton() {
    if (lastMatch) RunIfIdle(ReviewText::Show(lastMatch->Review));
}

void ChampionshipSceneController::OnClickEmblem(int emblem) {
    if (emblem >= 0 && emblem < static_cast<int>(std::size(clubs))) clubs[emblem].ShowProfile();
}

REGISTER_COMPONENT(ChampionshipSceneController)

}  // namespace game
