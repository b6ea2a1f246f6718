#include "game/competitions/ChampionshipMatchLists.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using CSMatchType = MessageGetTeamInfo::CSMatchType;

// What a round is called, by texts for the final, the two rounds before it, and all others.
struct RoundWords {
    const char *final, *semifinal, *quarterFinal, *other;
};
constexpr RoundWords names = {"CS_TOURNAMENT_FINAL", "CS_TOURNAMENT_SEMIFINAL", "CS_TOURNAMENT_QUARTER_FINAL",
                              "CS_TOURNAMENT_MATCH_NUMBER"};
constexpr RoundWords titles = {"CS_TOP_NEXT_TITLE_FINAL", "CS_TOP_NEXT_TITLE_SEMIFINAL",
                               "CS_TOP_NEXT_TITLE_QUARTER_FINAL", "CS_TOP_NEXT_TITLE_TOURNAMENT_MATCH"};

std::string Describe(const RoundWords& words, int round, int firstRound, int finalRound) {
    switch (finalRound - round) {
        case 0:
            return TextOf(words.final);
        case 1:
            return TextOf(words.semifinal);
        case 2:
            return TextOf(words.quarterFinal);
        default:
            return TextOf(words.other, round - firstRound + 1);
    }
}

Text TimeOf(const Dictionary<int, Text>& schedules, int key) {
    const auto found = schedules.find(key);
    return found == schedules.end() ? Text() : found->second;
}

}  // namespace

std::shared_ptr<ChampionshipNextMatch> ChampionshipNextMatch::Of(const GroupMatchList& list) {
    const auto match = NextGroupMatch(list.championship_matches);
    if (!match) return nullptr;
    return std::make_shared<ChampionshipNextMatch>(ChampionshipNextMatch{
        CSMatchType::GroupLeague, match->id, MemberOf(list.match_members, match->championship_user_id_home),
        MemberOf(list.match_members, match->championship_user_id_away), match->ovr_home, match->ovr_away,
        TextOf("CS_TOP_NEXT_TITLE_GROUP_LEAGUE", match->match_no), TimeOf(list.schedules, match->match_no),
        match->match_no == 1});
}

std::shared_ptr<ChampionshipNextMatch> ChampionshipNextMatch::Of(const TournamentMatchList& list,
                                                                 int finalRound) {
    const auto match = NextTournamentMatch(list.championship_tournaments);
    if (!match) return nullptr;
    return std::make_shared<ChampionshipNextMatch>(ChampionshipNextMatch{
        CSMatchType::Tournament, match->id,
        MemberOf(list.tournament_members, match->championship_user_id_home),
        MemberOf(list.tournament_members, match->championship_user_id_away), match->ovr_home, match->ovr_away,
        Describe(titles, match->round, list.first_round, finalRound), TimeOf(list.schedules, match->round)});
}

std::string ChampionshipNextMatch::KickOffText() const {
    const auto time = MenuUtility::ConvertServerTimeToClientTime(ServerTime);
    return time ? TextOf("CS_TOP_NEXT_MATCH_STATE", time->ToString(TextOf("COMMON_TIME_HM"))) : "";
}

// Before the first match all are level, and beginners have no places.
std::string ChampionshipNextMatch::PlaceText(const std::shared_ptr<ChampionshipUser>& club) const {
    if (Type != CSMatchType::GroupLeague || !club || IsBeginner(*club)) return "";
    return TextOf("CS_LEAGUE_RESULT_RANK_SUFF", IsFirst ? 1 : std::max(1, club->group_ranking));
}

void ChampionshipNextMatch::Remember() const {
    TeamManager::Instance()->SetChampionshipNextVsVariables(Type, ID, Home, Away);
}

engine::Answer<std::shared_ptr<GroupMatchList>> ChampionshipMatchLists::GroupLeague() {
    if (!groupLeague) {
        auto message = MessageGetGroupMatchList::New({.championship_season_id = seasonId});
        message->IsInBackground = isInBackground;
        if (isQuiet) message->BeQuiet();
        co_await message->Send();
        groupLeague = message->ReceiveData();
        hasFailed |= !groupLeague;
    }
    co_return groupLeague;
}

engine::Answer<std::shared_ptr<TournamentMatchList>> ChampionshipMatchLists::Tournament() {
    if (!tournament) {
        auto message = MessageGetTournamentList::New({.championship_season_id = seasonId});
        message->IsInBackground = isInBackground;
        if (isQuiet) message->BeQuiet();
        co_await message->Send();
        tournament = message->ReceiveData();
        hasFailed |= !tournament;
    }
    co_return tournament;
}

engine::Answer<std::shared_ptr<ChampionshipNextMatch>> ChampionshipMatchLists::FindNextMatch(
    std::shared_ptr<ChampionshipSeason> season, std::shared_ptr<ChampionshipUser> entry) {
    std::shared_ptr<ChampionshipNextMatch> next;
    const NextMatchKind kind = NextMatchOf(*season, *entry);
    if (kind == NextMatchKind::GroupLeague)
        if (const auto list = co_await GroupLeague()) next = ChampionshipNextMatch::Of(*list);
    if (kind == NextMatchKind::Tournament)
        if (const auto list = co_await Tournament())
            next = ChampionshipNextMatch::Of(*list, season->tournament_round);
    if (next)
        next->Remember();
    else
        TeamManager::Instance()->ClearChampionshipNextVsVariables();
    co_return next;
}

namespace {

// The one by now; a failed request leads to the title.
engine::Answer<std::shared_ptr<ChampionshipNextMatch>> FetchNextMatch() {
    auto message = MessageGetSeasonList::New();
    co_await message->Send();
    const auto reply = message->ReceiveData();
    const auto season = reply ? CurrentSeason(reply->championship_seasons) : nullptr;
    const auto entry = season ? EntryIn(*season, reply->championship_users) : nullptr;
    if (entry) co_return co_await ChampionshipMatchLists(season->id).FindNextMatch(season, entry);
    TeamManager::Instance()->ClearChampionshipNextVsVariables();
    co_return nullptr;
}

std::shared_ptr<SquadDeliveryData> OwnSquad() {
    auto delivery = std::make_shared<SquadDeliveryData>();
    delivery->TeamType = TeamType::Championship;
    delivery->PlayerType = PlayerType::Self;
    return delivery;
}

}  // namespace

void ShowChampionshipSquad() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, OwnSquad(), false, true, false);
}

engine::Routine SetAndGoChampionshipSquadScene(std::string kickOff) {
    static constexpr int anyMatch = 999;  // the server kicks off by itself
    LoadingHold hold;
    // Whoever has stayed where he was past the kick-off prepares for the match after it.
    if (kickOff.empty() || MenuUtility::HasPassed(kickOff)) {
        const auto next = co_await FetchNextMatch();
        kickOff = next ? next->ServerTime : Text();
    }
    auto delivery = OwnSquad();
    delivery->MatchID = anyMatch;
    delivery->NextMatchTime = kickOff;
    auto teams = TeamManager::Instance();
    const auto& next = teams->ChampionshipNextMatchData;
    if (co_await teams->GetSetChampionshipNextVsTeamIfNeeded())
        delivery->VsTeamData =
            co_await MatchTeam::CopyFromChampionshipTeam(*next.NextVsTeam, *next.NextVsChampionshipUser);
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, delivery, false, true, false);
}

std::string RoundName(int round, int firstRound, int finalRound) {
    return Describe(names, round, firstRound, finalRound);
}

std::string TournamentProgress(const TournamentMatchList& list, int place, int finalRound) {
    std::vector<int> rounds;
    for (const auto& match : list.championship_tournaments)
        if (match) rounds.push_back(match->round);
    std::ranges::sort(rounds);
    if (rounds.empty()) return "";
    if (rounds.size() == 1) return TextOf("CS_TOURNAMENT_NO_MATCH");
    switch (place) {
        case 0:  // the last match is the coming one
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

std::string WhyNoTournament(const std::shared_ptr<ChampionshipUser>& entry) {
    if (!entry) return TextOf("CS_FIXTURES_NOTHING");
    return IsBeginner(*entry) ? TextOf("CS_STANDINGS_EMPTY_BEGINNER", TextOf("CS_TOURNAMENT"))
                              : TextOf("CS_CUP_LATER");
}

}  // namespace game
