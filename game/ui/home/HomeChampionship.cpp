// The home screen's championship panel.
#include "engine/ui/Button.h"
#include "game/competitions/ChampionshipClub.h"
#include "game/core/TextManager.h"
#include "game/core/flow/GameSceneManager.h"
#include "game/core/flow/Loading.h"
#include "game/masterdata/config/ConfigDatabase.h"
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

// Returns an empty Text if the schedule has no time for this key, so a match can still be shown
// without one.
Text At(const Dictionary<int, Text>& schedules, int key) {
    auto found = schedules.find(key);
    return found == schedules.end() ? Text() : found->second;
}

}  // namespace

// The common form of a group match and a tournament match, so that ShowNextMatch can display
// either without knowing which reply it came from.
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
    // Both can be null: season if none is current, entry if there is no season or the player isn't
    // in it. Everything below depends on these two.
    season = CurrentSeason(reply->championship_seasons);
    entry = season ? EntryIn(*season, reply->championship_users) : nullptr;
    // True only if the player is the sole user in the reply and has no win, draw or loss yet.
    // ShowChampionshipButtons then locks the squad button.
    isNewcomer = entry && reply->championship_users.size() == 1 &&
                 entry->win_num + entry->draw_num + entry->lose_num == 0;
    // A season that is closed to entries goes to the other branch even without an entry. There
    // match stays null and the panel says that there is nothing to show.
    if (season && !entry && IsOpenForEntries(*season)) {
        championshipState = ChampionshipState::NotJoin;
        ShowInvitation();
    } else {
        std::shared_ptr<NextMatch> match;
        if (entry) match = co_await FindNextMatch();
        // ShowNextMatch runs only if a match was found, and it can still fail. AlReady therefore
        // means that a match is really on the panel, not just that the player has joined.
        const bool isShown = match && co_await ShowNextMatch(match);
        championshipState = isShown ? ChampionshipState::AlReady : ChampionshipState::InPreparation;
        if (!isShown) ChampionshipPanel->ShowMessage(TextOf("HOME_CHANPIONSHIP_NOTHING_TEXT"));
    }
    // Must come last, because the buttons follow from championshipState and isNewcomer.
    ShowChampionshipButtons();
}

// Dereferences season and entry, so both must be set. Returns null if no match is due or if its
// request brings no reply.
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

// Looks up the time in the schedule by match number; match number 1 also sets isFirst, which
// affects the ranks shown.
engine::Answer<std::shared_ptr<HomeSceneController::NextMatch>> HomeSceneController::FindGroupMatch() {
    auto message = MessageGetGroupMatchList::New({.championship_season_id = season->id});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return nullptr;
    auto next = NextGroupMatch(reply->championship_matches);
    if (!next) co_return nullptr;
    co_return std::make_shared<NextMatch>(NextMatch{
        NextMatchKind::GroupLeague, next->id, MemberOf(reply->match_members, next->championship_user_id_home),
        MemberOf(reply->match_members, next->championship_user_id_away), next->ovr_home, next->ovr_away,
        next->match_no == FirstMatch, At(reply->schedules, next->match_no)});
}

// Differs from a group match in that the schedule is keyed by round, and isFirst stays false
// because no ranks are shown in a tournament.
engine::Answer<std::shared_ptr<HomeSceneController::NextMatch>> HomeSceneController::FindTournamentMatch() {
    auto message = MessageGetTournamentList::New({.championship_season_id = season->id});
    co_await message->Send();
    auto reply = message->ReceiveData();
    // A missing reply and a tournament without a next match both end as null here, so one check
    // covers them.
    auto next = reply ? NextTournamentMatch(reply->championship_tournaments) : nullptr;
    if (!next) co_return nullptr;
    co_return std::make_shared<NextMatch>(
        NextMatch{NextMatchKind::Tournament, next->id,
                  MemberOf(reply->tournament_members, next->championship_user_id_home),
                  MemberOf(reply->tournament_members, next->championship_user_id_away), next->ovr_home,
                  next->ovr_away, false, At(reply->schedules, next->round)});
}

// Fetches the profiles of both clubs first and changes the panel only once they are there. On
// false nothing has been displayed, and SetupChampionship shows its message instead.
engine::Answer<bool> HomeSceneController::ShowNextMatch(std::shared_ptr<NextMatch> match) {
    const auto profiles = co_await FetchProfiles({match->home, match->away});
    if (!profiles.HasValue()) co_return false;

    auto time = MenuUtility::ConvertServerTimeToClientTime(match->serverTime);
    // The time line stays blank if the server time can't be converted.
    ChampionshipPanel->ShowMatch(
        TextOf("COMMON_NEXT_MATCH"),
        time ? TextOf("CS_TOP_NEXT_MATCH_STATE", time->ToString(TextOf("COMMON_TIME_HM"))) : "");
    // Ranks appear only in the group league, and not in the Beginner division.
    const bool hasRanks = match->kind == NextMatchKind::GroupLeague &&
                          entry->division_rank != static_cast<int>(Division::Beginner);
    // Fills one side of the panel. Capturing by reference is fine because both calls happen below,
    // before the coroutine ends.
    auto show = [&](HomeMatchPanel::Side side, const std::shared_ptr<ChampionshipUser>& user, int ovr) {
        const auto club =
            ChampionshipClub::Of(user, profiles, ConfigDatabase::GetConfig<std::string>("CS_CPU_NAME_TEXT"));
        // A side can have no user, so user is checked before its ranking is read. Before the first
        // match both clubs show rank 1, whatever group_ranking says; from match 2 on, a
        // group_ranking of 3 shows as 3.
        const std::string rank =
            hasRanks && user ? TextOf("CS_LEAGUE_RESULT_RANK_SUFF", match->isFirst ? 1 : user->group_ranking)
                             : "";
        ChampionshipPanel->ShowClub(side, {club.Name, club.EmblemID, ovr, rank});
    };
    show(HomeMatchPanel::Side::Home, match->home, match->ovrHome);
    show(HomeMatchPanel::Side::Away, match->away, match->ovrAway);
    ChampionShipBadge->SetUp(entry->division_rank);

    // Keeps the time as the server sent it, not the converted one displayed above.
    NextChampionshipMatchTime = match->serverTime;
    // Passes on the kind, id and users of the same match that the panel shows, so this must change
    // whenever the panel does.
    TeamManager::Instance()->SetChampionshipNextVsVariables(match->kind == NextMatchKind::GroupLeague
                                                                ? MessageGetTeamInfo::CSMatchType::GroupLeague
                                                                : MessageGetTeamInfo::CSMatchType::Tournament,
                                                            match->id, match->home, match->away);
    co_return true;
}

// Invites the player to join, or names the level that is still needed. With a required level of
// 10, a player at level 10 gets the button, while one at level 9 gets the message with the 10 in
// it.
void HomeSceneController::ShowInvitation() {
    int joinLevel = ConfigDatabase::GetConfigKeyInt("CS_REQUIRED_LV_TO_JOIN");
    auto player = UserDataManager::Instance()->UserData;
    // Missing user data counts as not being allowed to join.
    const bool mayJoin = player && player->level >= joinLevel;
    ChampionshipPanel->ShowMessage(mayJoin ? TextOf("HOME_CHANPIONSHIP_JOIN_DESCRIPTION_TEXT")
                                           : TextOf("CS_TOP_LEVEL_NOT_JOIN_HOME", joinLevel));
    // The squad button doubles as the join button here, hence the new label below.
    ChampionshipSquadButton->SetActive(mayJoin);
    auto label = ChampionshipSquadButton->GetInChildren<TextSetter>(true);
    label->SetTextID("HOME_CHANPIONSHIP_JOIN_BUTTON");
    label->Setup();
}

// Shows the standings and squad buttons only while a match is on the panel.
void HomeSceneController::ShowChampionshipButtons() {
    const bool isPlaying = championshipState == ChampionshipState::AlReady;
    StandingsButton->SetActive(isPlaying);
    // ShowInvitation has already decided whether the squad button is visible, and the lines below
    // would hide it again.
    if (championshipState == ChampionshipState::NotJoin) return;
    ChampionshipSquadButton->SetActive(isPlaying);
    ChampionshipSquadButton->Get<engine::Button>()->SetInteractable(!isNewcomer);
}

// Needs a season, which the NotJoin state guarantees. If the player declines, nothing is sent.
engine::Routine HomeSceneController::JoinTournament() {
    if (!co_await CommonDialog::Ask(TextOf("HOME_CHANPIONSHIP_JOIN_TEXT"))) co_return;
    LoadingHold hold;
    auto message = MessageJoinChampionship::New({.championship_season_id = season->id});
    co_await message->Send();
    // Ends the hold as soon as the request is over, before a dialog waits for the player.
    hold.Release();
    // A full championship is checked before the reply is read. If it isn't full but there is no
    // reply either, the state stays NotJoin and the invitation remains, so the player can try
    // again.
    if (message->IsChampionShipNumOver) {
        co_await CommonDialog::Tell(TextOf("ERROR_CHAMPIONSHIP_FIXED_NUMBER_HOME"));
    } else if (auto reply = message->ReceiveData()) {
        entry = reply->championship_user;
        // No match is looked up after joining. InPreparation makes ShowChampionshipButtons hide
        // both buttons, including the one just used to join.
        championshipState = ChampionshipState::InPreparation;
        ChampionshipPanel->ShowMessage(TextOf("HOME_CHANPIONSHIP_JOIN_SUCCESS_TEXT"));
        ShowChampionshipButtons();
    }
}

}  // namespace game
