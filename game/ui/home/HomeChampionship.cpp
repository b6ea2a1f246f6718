// The home screen's championship panel.
#include "engine/ui/Button.h"
#include "game/core/TextManager.h"
#include "game/core/flow/GameSceneManager.h"
#include "game/core/flow/Loading.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/item/ItemDatabaseExtention.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/UserDataManager.h"
#include "game/team/TeamManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/home/HomeSceneController.h"

namespace game {
namespace {

constexpr int FirstMatch = 1;  // number of the first match of a group league

std::shared_ptr<ChampionshipUser> EntryOf(const List<ChampionshipUser>& members, int id) {
    for (const auto& member : members)
        if (member && member->id == id) return member;
    return nullptr;
}

Text At(const Dictionary<int, Text>& schedules, int key) {
    auto found = schedules.find(key);
    return found == schedules.end() ? Text() : found->second;
}

// The club of an entry as the panel shows it; a computer club when no player owns it.
HomeMatchPanel::Club ClubOf(const std::shared_ptr<ChampionshipUser>& entry) {
    HomeMatchPanel::Club club;
    if (!entry || entry->user_id == 0) {
        club.name = TextOf(ConfigDatabase::GetConfig<std::string>("CS_CPU_NAME_TEXT"));
        club.emblemId = ConfigDatabase::GetConfigKeyInt("CS_CPU_EMBLEM_NUMBER");
        return club;
    }
    for (const auto& profile : UserDataManager::Instance()->SearchUserProfile)
        if (profile && profile->user_id == entry->user_id) {
            club.name = profile->name;
            club.emblemId =
                ItemDatabaseExtention::GetEmblemId(profile->base_emblem_id, profile->equip_emblem_id);
        }
    return club;
}

}  // namespace

struct HomeSceneController::NextMatch {
    NextMatchKind kind = NextMatchKind::None;
    int id = 0;
    std::shared_ptr<ChampionshipUser> home, away;
    int ovrHome = 0, ovrAway = 0;
    bool isFirst = false;  // before it all are level
    Text serverTime;
};

// Without a season list the panel keeps its loading mark.
engine::Routine HomeSceneController::SetupChampionship() {
    auto message = MessageGetSeasonList::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    season = CurrentSeason(reply->championship_seasons);
    entry = season ? EntryIn(*season, reply->championship_users) : nullptr;
    isNewcomer = entry && reply->championship_users.size() == 1 &&
                 entry->win_num + entry->draw_num + entry->lose_num == 0;
    if (season && !entry && IsOpenForEntries(*season)) {
        championshipState = ChampionshipState::NotJoin;
        ShowInvitation();
    } else {
        std::shared_ptr<NextMatch> match;
        if (entry) match = co_await FindNextMatch();
        const bool isShown = match && co_await ShowNextMatch(match);
        championshipState = isShown ? ChampionshipState::AlReady : ChampionshipState::InPreparation;
        if (!isShown) ChampionshipPanel->ShowMessage(TextOf("HOME_CHANPIONSHIP_NOTHING_TEXT"));
    }
    ShowChampionshipButtons();
}

engine::Answer<std::shared_ptr<HomeSceneController::NextMatch>> HomeSceneController::FindNextMatch() {
    switch (NextMatchOf(*season, *entry)) {
        case NextMatchKind::GroupLeague:
            co_return co_await FindGroupMatch();
        case NextMatchKind::Tournament:
            co_return co_await FindTournamentMatch();
        case NextMatchKind::None:
            break;
    }
    co_return nullptr;
}

engine::Answer<std::shared_ptr<HomeSceneController::NextMatch>> HomeSceneController::FindGroupMatch() {
    auto message = MessageGetGroupMatchList::New({.championship_season_id = season->id});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return nullptr;
    auto matches = reply->championship_matches;
    std::stable_sort(matches.begin(), matches.end(),
                     [](const auto& a, const auto& b) { return a->match_no < b->match_no; });
    auto next = NextGroupMatch(matches);
    if (!next) co_return nullptr;
    co_return std::make_shared<NextMatch>(NextMatch{
        NextMatchKind::GroupLeague, next->id, EntryOf(reply->match_members, next->championship_user_id_home),
        EntryOf(reply->match_members, next->championship_user_id_away), next->ovr_home, next->ovr_away,
        next->match_no == FirstMatch, At(reply->schedules, next->match_no)});
}

engine::Answer<std::shared_ptr<HomeSceneController::NextMatch>> HomeSceneController::FindTournamentMatch() {
    auto message = MessageGetTournamentList::New({.championship_season_id = season->id});
    co_await message->Send();
    auto reply = message->ReceiveData();
    auto next = reply ? NextTournamentMatch(reply->championship_tournaments) : nullptr;
    if (!next) co_return nullptr;
    co_return std::make_shared<NextMatch>(
        NextMatch{NextMatchKind::Tournament, next->id,
                  EntryOf(reply->tournament_members, next->championship_user_id_home),
                  EntryOf(reply->tournament_members, next->championship_user_id_away), next->ovr_home,
                  next->ovr_away, false, At(reply->schedules, next->round)});
}

engine::Answer<bool> HomeSceneController::ShowNextMatch(std::shared_ptr<NextMatch> match) {
    std::vector<int> players;
    for (const auto& club : {match->home, match->away})
        if (club && club->user_id != 0) players.push_back(club->user_id);
    bool failed = false;
    co_await UserDataManager::Instance()->GetProfileList(players, {this, [&failed] { failed = true; }});
    if (failed) co_return false;

    auto time = MenuUtility::ConvertServerTimeToClientTime(match->serverTime);
    ChampionshipPanel->ShowMatch(
        TextOf("COMMON_NEXT_MATCH"),
        time ? TextOf("CS_TOP_NEXT_MATCH_STATE", time->ToString(TextOf("COMMON_TIME_HM"))) : "");
    const bool hasRanks = match->kind == NextMatchKind::GroupLeague &&
                          entry->division_rank != static_cast<int>(Division::Beginner);
    auto show = [&](HomeMatchPanel::Side side, const std::shared_ptr<ChampionshipUser>& user, int ovr) {
        auto club = ClubOf(user);
        club.ovr = ovr;
        if (hasRanks && user)
            club.rank = TextOf("CS_LEAGUE_RESULT_RANK_SUFF", match->isFirst ? 1 : user->group_ranking);
        ChampionshipPanel->ShowClub(side, club);
    };
    show(HomeMatchPanel::Side::Home, match->home, match->ovrHome);
    show(HomeMatchPanel::Side::Away, match->away, match->ovrAway);
    ChampionShipBadge->SetUp(entry->division_rank);

    NextChampionshipMatchTime = match->serverTime;
    TeamManager::Instance()->SetChampionshipNextVsVariables(match->kind == NextMatchKind::GroupLeague
                                                                ? MessageGetTeamInfo::CSMatchType::GroupLeague
                                                                : MessageGetTeamInfo::CSMatchType::Tournament,
                                                            match->id, match->home, match->away);
    co_return true;
}

void HomeSceneController::ShowInvitation() {
    int joinLevel = ConfigDatabase::GetConfigKeyInt("CS_REQUIRED_LV_TO_JOIN");
    auto player = UserDataManager::Instance()->UserData;
    const bool mayJoin = player && player->level >= joinLevel;
    ChampionshipPanel->ShowMessage(mayJoin ? TextOf("HOME_CHANPIONSHIP_JOIN_DESCRIPTION_TEXT")
                                           : TextOf("CS_TOP_LEVEL_NOT_JOIN_HOME", joinLevel));
    ChampionshipSquadButton->SetActive(mayJoin);
    auto label = ChampionshipSquadButton->GetInChildren<TextSetter>(true);
    label->SetTextID("HOME_CHANPIONSHIP_JOIN_BUTTON");
    label->Setup();
}

void HomeSceneController::ShowChampionshipButtons() {
    const bool isPlaying = championshipState == ChampionshipState::AlReady;
    StandingsButton->SetActive(isPlaying);
    if (championshipState == ChampionshipState::NotJoin) return;
    ChampionshipSquadButton->SetActive(isPlaying);
    ChampionshipSquadButton->Get<engine::Button>()->SetInteractable(!isNewcomer);
}

engine::Routine HomeSceneController::JoinTournament() {
    if (!co_await CommonDialog::Ask(TextOf("HOME_CHANPIONSHIP_JOIN_TEXT"))) co_return;
    LoadingHold hold;
    auto message = MessageJoinChampionship::New({.championship_season_id = season->id});
    co_await message->Send();
    hold.Release();
    if (message->IsChampionShipNumOver) {
        co_await CommonDialog::Tell(TextOf("ERROR_CHAMPIONSHIP_FIXED_NUMBER_HOME"));
    } else if (auto reply = message->ReceiveData()) {
        entry = reply->championship_user;
        championshipState = ChampionshipState::InPreparation;
        ChampionshipPanel->ShowMessage(TextOf("HOME_CHANPIONSHIP_JOIN_SUCCESS_TEXT"));
        ShowChampionshipButtons();
    }
}

}  // namespace game
