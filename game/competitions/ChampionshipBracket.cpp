#include "game/competitions/ChampionshipBracket.h"

#include <algorithm>
#include <bit>
#include <map>
#include <set>

#include "game/net/ChampionshipSeasons.h"

namespace game {
namespace {

using MatchPtr = std::shared_ptr<ChampionshipTournament>;

// The matches, the remaining clubs and the champion of a tournament, according to the server's records.
struct TournamentTree {
    using Club = ChampionshipBracket::Club;
    using Match = ChampionshipBracket::Match;

    std::map<int, MatchPtr> records;  // the key is the match number
    const List<ChampionshipUser>& members;
    int lastRound = 0;        // the latest round with results; 0 if there are no results yet
    int champion = -1;        // entry ID of the champion; -1 until the final has been played
    std::set<int> remaining;  // entry IDs of the clubs that are still in the tournament

    TournamentTree(const List<ChampionshipTournament>& matchList, const List<ChampionshipUser>& userList)
        : members(userList) {
        for (const auto& match : matchList)
            if (match) records[match->match_no] = match;

        for (const auto& [number, match] : records)
            if (match->match_result != 0) lastRound = std::max(lastRound, match->round);

        for (const auto& [number, match] : records) {
            if (IsOpen(*match))
                remaining.insert({match->championship_user_id_home, match->championship_user_id_away});
            else if (match->round == lastRound)
                remaining.insert(WinnerOf(*match));
        }

        const MatchPtr final = FindMatch(1);
        if (final && final->match_result != 0) champion = WinnerOf(*final);
    }

    // Returns true if the match hasn't been played yet. Matches before the latest round count as played, even
    // if the server hasn't sent a result.
    bool IsOpen(const ChampionshipTournament& match) const {
        return match.round >= lastRound && match.match_result == 0;
    }

    // Returns the entry ID of the club that advances from a match. If the score is level, this is the club
    // with the better final place in the tournament.
    int WinnerOf(const ChampionshipTournament& match) const {
        const int home = match.championship_user_id_home;
        const int away = match.championship_user_id_away;
        if (match.home_score > match.away_score) return home;
        if (match.home_score < match.away_score) return away;

        const auto homeClub = FindMember(members, home);
        const auto awayClub = FindMember(members, away);
        const bool isHomeAhead =
            homeClub && awayClub && homeClub->tournament_ranking < awayClub->tournament_ranking;
        return isHomeAhead ? home : away;
    }

    // Returns match `number`, or null if it hasn't been scheduled.
    MatchPtr FindMatch(int number) const {
        const auto found = records.find(number);
        return found == records.end() ? nullptr : found->second;
    }

    Match ResultOf(const ChampionshipTournament& match) const {
        const int home = match.championship_user_id_home;
        const int away = match.championship_user_id_away;
        Match result{.homePoint = match.home_score,
                     .awayPoint = match.away_score,
                     .isChampion = champion == home || champion == away,
                     .isScheduled = true};
        if (!IsOpen(match))
            result.winner = WinnerOf(match) == home ? Match::Winner::Home : Match::Winner::Away;
        return result;
    }

    // Returns the club that advances from match `number`.
    Club ClubAfterMatch(int number, int entryID) const {
        const auto club = FindMember(members, entryID);
        const int matchesInRound = static_cast<int>(std::bit_floor(static_cast<unsigned>(number)));
        const int clubsAfterNextRound = matchesInRound / 2;
        // The club's final ranking shows whether it lost its next match. The ranking is 0 until the club has
        // played its last match.
        const bool isUnbeaten = club && club->tournament_ranking <= clubsAfterNextRound;
        return ClubOf(entryID, isUnbeaten);
    }
    Club ClubOf(int entryID, bool isWin) const {
        return {.entry = FindMember(members, entryID),
                .isWin = isWin,
                .isChampion = entryID == champion,
                .isRemaining = remaining.contains(entryID)};
    }
};

// Returns the entry ID of the club that had a bye instead of match `number`, and therefore went straight to
// the match `next`.
int EntryWithBye(const ChampionshipTournament& next, int number) {
    return number % 2 == 0 ? next.championship_user_id_home : next.championship_user_id_away;
}

// Fills `firstRoundClubs`. The winners and results of the bracket must already be complete.
void SetFirstRoundClubs(ChampionshipBracket& bracket, const TournamentTree& tournament) {
    using Winner = ChampionshipBracket::Match::Winner;
    for (int number = ChampionshipBracket::FirstRoundMatches; number <= ChampionshipBracket::MatchCount;
         ++number) {
        const auto index = static_cast<std::size_t>(number - 1);
        const auto firstRoundIndex =
            static_cast<std::size_t>(number - ChampionshipBracket::FirstRoundMatches);
        ChampionshipBracket::Club& home = bracket.firstRoundClubs[2 * firstRoundIndex];
        ChampionshipBracket::Club& away = bracket.firstRoundClubs[2 * firstRoundIndex + 1];

        if (const MatchPtr match = tournament.FindMatch(number)) {
            const Winner winner = bracket.matches[index].winner;
            home = tournament.ClubOf(match->championship_user_id_home, winner == Winner::Home);
            away = tournament.ClubOf(match->championship_user_id_away, winner == Winner::Away);
        } else if (bracket.winners[index].entry) {
            home = bracket.winners[index];
            home.isWin = true;  // the club has a bye
        }
    }
}

}  // namespace

std::optional<ChampionshipBracket> ChampionshipBracket::Of(const List<ChampionshipTournament>& matchList,
                                                           const List<ChampionshipUser>& userList) {
    const TournamentTree tournament(matchList, userList);
    const bool hasResults = tournament.lastRound > 0;
    if (!hasResults) return std::nullopt;

    ChampionshipBracket bracket;
    for (int number = 1; number <= MatchCount; ++number) {
        const auto index = static_cast<std::size_t>(number - 1);
        Club& winner = bracket.winners[index];
        Match& result = bracket.matches[index];

        if (const MatchPtr match = tournament.FindMatch(number)) {
            result = tournament.ResultOf(*match);
            if (!tournament.IsOpen(*match))
                winner = tournament.ClubAfterMatch(number, tournament.WinnerOf(*match));
            continue;
        }

        // There is no such match, so a club may have had a bye. If the next match doesn't exist either, the
        // same club had a bye there too.
        if (const MatchPtr next = tournament.FindMatch(number / 2))
            winner = tournament.ClubAfterMatch(number, EntryWithBye(*next, number));
        else if (number > 1 && number % 2 == 0)
            winner = bracket.winners[static_cast<std::size_t>(number / 2 - 1)];
        if (winner.entry) result = {.winner = Match::Winner::Home, .isChampion = winner.isChampion};
    }
    SetFirstRoundClubs(bracket, tournament);
    return bracket;
}

}  // namespace game
