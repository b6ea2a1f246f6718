// The part of HomeSceneController that displays the championship panel on the home screen.
#include "engine/ui/Button.h"
#include "game/cards/CommonDisplay.h"
#include "game/competitions/ChampionshipClub.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/core/TextManager.h"
#include "game/home/HomeSceneController.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

// Fetches the season list, and then fills the panels for the championship and the challenge.
engine::Routine HomeSceneController::GetSeasonList() {
    LoadingScope loading;  // background requests don't show the loading indicator themselves
    auto message = MessageGetSeasonList::New();
    message->SetMode(RequestMode::Background);
    co_await message->Send();
    const auto reply = message->ReceiveData();
    if (!reply) co_return;  // the panels keep their loading indicators

    season = CurrentSeason(reply->championship_seasons);
    entry = season ? FindSeasonEntry(*season, reply->championship_users) : nullptr;
    isNewcomer = entry && reply->championship_users.size() == 1 &&
                 entry->win_num + entry->draw_num + entry->lose_num == 0;

    bool hasMatch = false;
    if (entry) hasMatch = co_await LoadNextMatch();
    UpdateChampionshipState(hasMatch);
    ShowChallenge();
}

// Fetches the club's next match and shows it. Returns false if the panel displays no match.
engine::Task<bool> HomeSceneController::LoadNextMatch() {
    ChampionshipMatchLists lists(season->id, RequestMode::Background);
    const auto match = co_await lists.SelectNextMatch(season, entry);
    if (match)
        co_await ShowNextMatch(match);
    else if (lists.IsGroupLeagueMissing)
        ShowMatchPanel("");  // the request failed, so the clubs are unknown
    NextChampionshipMatchTime = match ? match->ServerTime : Text();
    co_return match || lists.IsGroupLeagueMissing;
}

void HomeSceneController::UpdateChampionshipState(bool hasMatch) {
    if (season && !entry && IsOpenForEntries(*season)) {
        championshipState = ChampionshipState::NotJoin;
        ShowInvitation();
    } else if (hasMatch) {
        championshipState = ChampionshipState::AlReady;
    } else {
        championshipState = ChampionshipState::InPreparation;
        ChampionshipPanel->ShowMessage(TextOf("HOME_CHANPIONSHIP_NOTHING_TEXT"));
    }
    ShowMatchButtons();
}

void HomeSceneController::ShowMatchPanel(const std::string& kickOff) {
    ChampionshipPanel->ShowMatch(TextOf("COMMON_NEXT_MATCH"), kickOff);
    ChampionShipBadge->SetUp(entry->division_rank);
}

// Shows the next match. If the clubs' profiles can't be fetched, their names and emblems are left out.
engine::Routine HomeSceneController::ShowNextMatch(std::shared_ptr<ChampionshipNextMatch> match) {
    const auto profiles = co_await FetchProfiles({match->Home, match->Away}, RequestMode::Background);

    // Before the first match, this screen shows both clubs in first place.
    auto rankOf = [&](const std::shared_ptr<ChampionshipUser>& user) {
        const std::string rank = match->RankText(user);
        return match->IsFirst && !rank.empty()
                   ? CommonDisplay::GetRankingText(1, CommonDisplay::RankingDisplayType::GroupLeague)
                   : rank;
    };

    ShowMatchPanel(match->KickOffText());
    auto showClub = [&](HomeMatchPanel::Side side, const std::shared_ptr<ChampionshipUser>& user, int ovr) {
        const auto club = profiles.HasValue() ? ChampionshipClub::Of(user, profiles) : ChampionshipClub();
        ChampionshipPanel->ShowClub(
            side, {.name = club.Name, .emblemId = club.EmblemID, .ovr = ovr, .rank = rankOf(user)});
    };
    showClub(HomeMatchPanel::Side::Home, match->Home, match->HomeOver);
    showClub(HomeMatchPanel::Side::Away, match->Away, match->AwayOver);
}

bool HomeSceneController::HasRequiredLevelToJoin() const {
    const auto player = UserDataManager::Instance()->UserData;
    return player && player->level >= ConfigDatabase::GetConfigKeyInt("CS_REQUIRED_LV_TO_JOIN");
}

void HomeSceneController::ShowInvitation() {
    if (HasRequiredLevelToJoin()) {
        ChampionshipPanel->ShowMessage(TextOf("HOME_CHANPIONSHIP_JOIN_DESCRIPTION_TEXT"));
    } else {
        const int requiredLevel = ConfigDatabase::GetConfigKeyInt("CS_REQUIRED_LV_TO_JOIN");
        ChampionshipPanel->ShowMessage(TextOf("CS_TOP_LEVEL_NOT_JOIN_HOME", requiredLevel));
    }
}

// Shows the buttons that the player can use on the current tab, and hides those of the other tabs. The
// championship's squad button is also the button for joining it.
void HomeSceneController::ShowMatchButtons() {
    const bool isChampionship = currentTab == ExpirationType::Championship;
    const bool isPlaying = championshipState == ChampionshipState::AlReady;
    const bool isInvited = championshipState == ChampionshipState::NotJoin;
    const bool canJoin = isInvited && HasRequiredLevelToJoin();
    StandingsButton->SetActive(isChampionship && isPlaying);
    ChampionshipSquadButton->SetActive(isChampionship && (isPlaying || canJoin));
    ChallengeSquadButton->SetActive(currentTab == ExpirationType::Challenge && NextChallengeMatchInfo);

    ChampionshipSquadButton->Get<engine::Button>()->SetInteractable(!isNewcomer);

    auto label = ChampionshipSquadButton->GetInChildren<TextSetter>(true);
    label->SetTextID(isInvited ? "HOME_CHANPIONSHIP_JOIN_BUTTON" : "HOME_SQUAD");
    label->Setup();
}

// Asks the player to join the championship, and enters the club in the current season.
engine::Routine HomeSceneController::JoinTournament() {
    const bool wantsToJoin = co_await CommonDialog::Ask(TextOf("HOME_CHANPIONSHIP_JOIN_TEXT"));
    if (!wantsToJoin || !season) co_return;

    LoadingScope loading;
    auto message = MessageJoinChampionship::New({.championship_season_id = season->id});
    co_await message->Send();

    // The server refuses a retry if the club has already joined the season with the first request. Fetch the
    // season list to check.
    if (message->IsChampionShipNumOver && message->IsRetry) {
        co_await GetSeasonList();
        if (entry) {
            GameManager::Instance()->IsExclusionNoticeDue = false;
            co_return;
        }
    }
    loading.Release();

    if (message->IsChampionShipNumOver) {
        co_await CommonDialog::ShowMessage(TextOf("ERROR_CHAMPIONSHIP_FIXED_NUMBER_HOME"));
    } else if (auto reply = message->ReceiveData()) {
        entry = reply->championship_user;
        GameManager::Instance()->IsExclusionNoticeDue = false;
        championshipState = ChampionshipState::InPreparation;
        ChampionshipPanel->ShowMessage(TextOf("HOME_CHANPIONSHIP_JOIN_SUCCESS_TEXT"));
        ShowMatchButtons();
    }
}

}  // namespace game
