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
        if (const MatchPtr final = At(1); final && final->match_result != 0) champion = WinnerOf(*final);
    }

    // Returns true if the match hasn't been played yet. Matches before the latest round count as played, even
    // if the server hasn't sent a result.
    bool IsOpen(const ChampionshipTournament& match) const {
        return match.round >= lastRound && match.match_result == 0;
    }

    // Returns the entry ID of the club that advances from a match. If the score is level, this is the club
    // with the better final place in the tournament.
    int WinnerOf(const ChampionshipTournament& match) const {
        const int home = match.championship_user_id_home, away = match.championship_user_id_away;
        if (match.home_score != match.away_score) return match.home_score > match.away_score ? home : away;
        const auto homeClub = FindMember(members, home), awayClub = FindMember(members, away);
        const bool isHomeAhead =
            homeClub && awayClub && homeClub->tournament_ranking < awayClub->tournament_ranking;
        return isHomeAhead ? home : away;
    }

    MatchPtr At(int number) const {
        const auto found = records.find(number);
        return found == records.end() ? nullptr : found->second;
    }

    // Returns the club that advances from match `number`. `entry` is the club's entry ID.
    ChampionshipBracket::Club ClubAfterMatch(int number, int entry) const {
        const auto club = FindMember(members, entry);
        const int clubsAfterNextRound = static_cast<int>(std::bit_floor(static_cast<unsigned>(number))) / 2;
        // The club's final ranking shows whether it lost its next match. The ranking is 0 until the club has
        // played its last match.
        return ClubOf(entry, club && club->tournament_ranking <= clubsAfterNextRound);
    }
    ChampionshipBracket::Club ClubOf(int entry, bool isWin) const {
        return {FindMember(members, entry), isWin, entry == champion, remaining.contains(entry)};
    }
};

// Returns the entry ID of the club that had a bye instead of match `number`, and therefore went straight to
// the match `next`.
int EntryWithBye(const ChampionshipTournament& next, int number) {
    return number % 2 == 0 ? next.championship_user_id_home : next.championship_user_id_away;
}

}  // namespace

std::optional<ChampionshipBracket> ChampionshipBracket::Of(const List<ChampionshipTournament>& matchList,
                                                           const List<ChampionshipUser>& userList) {
    const TournamentTree tournament(matchList, userList);
    if (tournament.records.empty()) return std::nullopt;
    ChampionshipBracket bracket;
    for (int number = 1; number <= MatchCount; ++number) {
        const auto index = static_cast<std::size_t>(number - 1);
        Club& winner = bracket.winners[index];
        Match& result = bracket.matches[index];
        const MatchPtr match = tournament.At(number), next = tournament.At(number / 2);
        if (match) {
            const int home = match->championship_user_id_home, away = match->championship_user_id_away;
            result = {Match::Winner::Unknown, match->home_score, match->away_score,
                      tournament.champion == home || tournament.champion == away, true};
            if (!tournament.IsOpen(*match)) {
                const int advancing = tournament.WinnerOf(*match);
                result.winner = advancing == home ? Match::Winner::Home : Match::Winner::Away;
                winner = tournament.ClubAfterMatch(number, advancing);
            }
        } else if (next) {
            winner = tournament.ClubAfterMatch(number, EntryWithBye(*next, number));
        } else if (number > 1 && number % 2 == 0) {
            winner = bracket.winners[static_cast<std::size_t>(number / 2 - 1)];
        }
        if (!match && winner.entry) result = {Match::Winner::Home, 0, 0, winner.isChampion, false};

        if (number < FirstRoundMatches) continue;
        Club* clubs = &bracket.firstRoundClubs[static_cast<std::size_t>(number - FirstRoundMatches) * 2];
        if (match) {
            clubs[0] =
                tournament.ClubOf(match->championship_user_id_home, result.winner == Match::Winner::Home);
            clubs[1] =
                tournament.ClubOf(match->championship_user_id_away, result.winner == Match::Winner::Away);
        } else if (winner.entry) {
            clubs[0] = winner;
            clubs[0].isWin = true;
        }
    }
    return bracket;
}

}  // namespace game
