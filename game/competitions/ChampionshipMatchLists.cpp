#include "game/competitions/ChampionshipMatchLists.h"

#include <algorithm>

#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using CSMatchType = MessageGetTeamInfo::CSMatchType;

// Text keys for the names of the tournament rounds. `other` is for all rounds before the quarter-finals.
struct RoundTextKeys {
    const char *final, *semifinal, *quarterFinal, *other;
};
constexpr RoundTextKeys nameKeys = {"CS_TOURNAMENT_FINAL", "CS_TOURNAMENT_SEMIFINAL",
                                    "CS_TOURNAMENT_QUARTER_FINAL", "CS_TOURNAMENT_MATCH_NUMBER"};
constexpr RoundTextKeys titleKeys = {"CS_TOP_NEXT_TITLE_FINAL", "CS_TOP_NEXT_TITLE_SEMIFINAL",
                                     "CS_TOP_NEXT_TITLE_QUARTER_FINAL", "CS_TOP_NEXT_TITLE_TOURNAMENT_MATCH"};

std::string RoundText(const RoundTextKeys& keys, int round, int firstRound, int finalRound) {
    switch (finalRound - round) {
        case 0:
            return TextOf(keys.final);
        case 1:
            return TextOf(keys.semifinal);
        case 2:
            return TextOf(keys.quarterFinal);
        default:
            return TextOf(keys.other, round - firstRound + 1);
    }
}

// Returns the kick-off of a match in server time, or an empty text if it is unknown. `orderNo` is the number
// of a group match, or the round of a tournament match.
Text KickOffTime(const Dictionary<int, Text>& schedules, int orderNo) {
    const auto found = schedules.find(orderNo);
    return found == schedules.end() ? Text() : found->second;
}

}  // namespace

std::shared_ptr<ChampionshipNextMatch> ChampionshipNextMatch::Of(const GroupMatchList& list) {
    const auto match = NextGroupMatch(list.championship_matches);
    if (!match) return nullptr;
    return std::make_shared<ChampionshipNextMatch>(
        ChampionshipNextMatch{.Type = CSMatchType::GroupLeague,
                              .ID = match->id,
                              .Home = FindMember(list.match_members, match->championship_user_id_home),
                              .Away = FindMember(list.match_members, match->championship_user_id_away),
                              .HomeOver = match->ovr_home,
                              .AwayOver = match->ovr_away,
                              .Title = TextOf("CS_TOP_NEXT_TITLE_GROUP_LEAGUE", match->match_no),
                              .ServerTime = KickOffTime(list.schedules, match->match_no),
                              .IsFirst = match->match_no == 1});
}

std::shared_ptr<ChampionshipNextMatch> ChampionshipNextMatch::Of(const TournamentMatchList& list,
                                                                 int finalRound) {
    const auto match = NextTournamentMatch(list.championship_tournaments);
    if (!match) return nullptr;
    return std::make_shared<ChampionshipNextMatch>(
        ChampionshipNextMatch{.Type = CSMatchType::Tournament,
                              .ID = match->id,
                              .Home = FindMember(list.tournament_members, match->championship_user_id_home),
                              .Away = FindMember(list.tournament_members, match->championship_user_id_away),
                              .HomeOver = match->ovr_home,
                              .AwayOver = match->ovr_away,
                              .Title = RoundText(titleKeys, match->round, list.first_round, finalRound),
                              .ServerTime = KickOffTime(list.schedules, match->round)});
}

std::string ChampionshipNextMatch::KickOffText() const {
    const auto time = MenuUtility::ConvertServerTimeToClientTime(ServerTime);
    return time ? TextOf("CS_TOP_NEXT_MATCH_STATE", time->ToString(TextOf("COMMON_TIME_HM"))) : "";
}

// Returns the club's rank in its group. Returns an empty string for tournament matches and for beginners, who
// have no ranking.
std::string ChampionshipNextMatch::RankText(const std::shared_ptr<ChampionshipUser>& club) const {
    if (Type != CSMatchType::GroupLeague || !club || IsBeginner(*club)) return "";
    return CommonDisplay::GetRankingText(std::max(1, club->group_ranking),
                                         CommonDisplay::RankingDisplayType::GroupLeague);
}

void ChampionshipNextMatch::SelectForSquadScreens() const {
    TeamManager::Instance()->SetChampionshipNextVsVariables(Type, ID, Home, Away);
}

template <class M>
engine::Task<std::shared_ptr<typename M::MessageReceiveData>> ChampionshipMatchLists::Fetch() {
    auto message = M::New({.championship_season_id = seasonId});
    message->SetMode(mode);
    co_await message->Send();
    co_return message->ReceiveData();
}

engine::Task<std::shared_ptr<GroupMatchList>> ChampionshipMatchLists::GroupLeague() {
    if (!groupLeague) groupLeague = co_await Fetch<MessageGetGroupMatchList>();
    IsGroupLeagueMissing = !groupLeague;
    co_return groupLeague;
}

engine::Task<std::shared_ptr<TournamentMatchList>> ChampionshipMatchLists::Tournament() {
    if (!tournament) tournament = co_await Fetch<MessageGetTournamentList>();
    co_return tournament;
}

engine::Task<std::shared_ptr<ChampionshipNextMatch>> ChampionshipMatchLists::SelectNextMatch(
    std::shared_ptr<ChampionshipSeason> season, std::shared_ptr<ChampionshipUser> entry) {
    std::shared_ptr<ChampionshipNextMatch> next;
    const NextMatchKind kind = NextMatchKindOf(*season, *entry);
    if (kind == NextMatchKind::GroupLeague) {
        const auto list = co_await GroupLeague();
        if (list) next = ChampionshipNextMatch::Of(*list);
    } else if (kind == NextMatchKind::Tournament) {
        const auto list = co_await Tournament();
        // The ranking is 0 until the club has played its last match of the tournament.
        const bool isStillPlaying = entry->tournament_ranking == 0;
        if (list && isStillPlaying) next = ChampionshipNextMatch::Of(*list, season->tournament_round);
    }

    if (next)
        next->SelectForSquadScreens();
    else
        TeamManager::Instance()->ClearChampionshipNextVsVariables();
    co_return next;
}

namespace {

// Fetches the current season and selects its next match (see ChampionshipMatchLists::SelectNextMatch). If a
// request fails, an error dialog returns the player to the title screen.
engine::Task<std::shared_ptr<ChampionshipNextMatch>> SelectNextMatchOfCurrentSeason() {
    auto message = MessageGetSeasonList::New();
    co_await message->Send();
    const auto reply = message->ReceiveData();
    const auto season = reply ? CurrentSeason(reply->championship_seasons) : nullptr;
    const auto entry = season ? FindSeasonEntry(*season, reply->championship_users) : nullptr;
    if (!entry) {
        TeamManager::Instance()->ClearChampionshipNextVsVariables();
        co_return nullptr;
    }
    co_return co_await ChampionshipMatchLists(season->id).SelectNextMatch(season, entry);
}

std::shared_ptr<SquadDeliveryData> OwnSquad() {
    auto squad = std::make_shared<SquadDeliveryData>();
    squad->TeamType = TeamType::Championship;
    squad->PlayerType = PlayerType::Self;
    return squad;
}

}  // namespace

void ShowChampionshipSquad() { GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, OwnSquad()); }

engine::Routine SetAndGoChampionshipSquadScene(std::string kickOff) {
    // The squad screen only displays the next match if it has an ID. Any ID will do, because the server
    // starts championship matches by itself.
    static constexpr int anyMatch = 999;
    LoadingScope loading;

    // If the match has already kicked off, ask the server for the next one.
    if (MenuUtility::HasPassed(kickOff)) {
        const auto next = co_await SelectNextMatchOfCurrentSeason();
        kickOff = next ? next->ServerTime : Text();
    }

    auto squad = OwnSquad();
    squad->MatchID = anyMatch;
    squad->NextMatchTime = kickOff;

    auto teams = TeamManager::Instance();
    const bool isOpponentKnown = co_await teams->GetSetChampionshipNextVsTeamIfNeeded();
    if (isOpponentKnown) {
        const auto& match = teams->ChampionshipNextMatchData;
        squad->VsTeamData =
            co_await MatchTeam::CopyFromChampionshipTeam(*match.NextVsTeam, *match.NextVsChampionshipUser);
    }
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, squad);
}

std::string RoundName(int round, int firstRound, int finalRound) {
    return RoundText(nameKeys, round, firstRound, finalRound);
}

std::string TournamentProgress(const TournamentMatchList& list, int tournamentRanking, int finalRound) {
    std::vector<int> rounds;
    for (const auto& match : list.championship_tournaments)
        if (match) rounds.push_back(match->round);
    std::ranges::sort(rounds);
    if (rounds.empty()) return "";
    if (rounds.size() == 1) return TextOf("CS_TOURNAMENT_NO_MATCH");

    switch (tournamentRanking) {
        case 0:
            // The club hasn't been eliminated. Return the latest round that it has played, which is second to
            // last in the list, because the list ends with the next round.
            return RoundName(rounds[rounds.size() - 2], list.first_round, finalRound);
        case 1:
            return TextOf("CS_TOURNAMENT_RESULT_DIALOG_CHAMPION");
        case 2:
            return TextOf("CS_TOURNAMENT_RESULT_DIALOG_SEDOND");
        case 4:
            return TextOf("CS_TOURNAMENT_SEMIFINAL");
        case 8:
            return TextOf("CS_TOURNAMENT_QUARTER_FINAL");
        default:
            return TextOf("CS_TOURNAMENT_MATCH_NUMBER", rounds.back() - list.first_round + 1);
    }
}

std::string NoTournamentReason(const std::shared_ptr<ChampionshipUser>& entry) {
    if (!entry) return TextOf("CS_FIXTURES_NOTHING");
    return IsBeginner(*entry) ? TextOf("CS_STANDINGS_EMPTY_BEGINNER", TextOf("CS_TOURNAMENT"))
                              : TextOf("CS_CUP_LATER");
}

}  // namespace game
