#include "game/competitions/ChampionshipBracket.h"

#include <algorithm>
#include <map>
#include <set>

#include "game/net/ChampionshipSeasons.h"

namespace game {
namespace {

using MatchPtr = std::shared_ptr<ChampionshipTournament>;

// Returns the entry ID of the winner. In a draw, the away team wins.
int WinnerOf(const ChampionshipTournament& match) {
    return match.home_score > match.away_score ? match.championship_user_id_home
                                               : match.championship_user_id_away;
}

struct TournamentTree {
    std::map<int, MatchPtr> records;  // by match number
    const List<ChampionshipUser>& members;
    int lastRound = 0;        // last round with results; 0: none yet
    int champion = -1;        // entry ID; -1: not decided yet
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

    // Returns true if the match has no result yet. Other matches of its round may already have one.
    bool IsOpen(const ChampionshipTournament& match) const {
        return match.round >= lastRound && match.match_result == 0;
    }

    MatchPtr At(int number) const {
        const auto found = records.find(number);
        return found == records.end() ? nullptr : found->second;
    }

    // Returns true if the club also won its match in the round after `round`, or if that round has no results
    // yet.
    bool HasWonAfter(int round, const ChampionshipUser& club) const {
        if (champion == -1 && round == lastRound) return true;
        const int rank = club.tournament_ranking;
        switch (records.begin()->second->round - round) {
            case 3:
                return rank < 5;
            case 2:
                return rank < 3;
            case 1:
                return rank == 1;
            default:
                return false;
        }
    }

    ChampionshipBracket::Club ClubOf(int entry, bool isWin) const {
        return {FindMember(members, entry), isWin, entry == champion, remaining.contains(entry)};
    }
    ChampionshipBracket::Club ClubAfter(int entry, int round) const {
        const auto club = FindMember(members, entry);
        return ClubOf(entry, club && HasWonAfter(round, *club));
    }
};

// Returns the entry ID of the club that reaches `next` with a bye.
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
            result = {match->home_score, match->away_score,
                      tournament.champion == match->championship_user_id_home ||
                          tournament.champion == match->championship_user_id_away,
                      true};
            if (!tournament.IsOpen(*match)) winner = tournament.ClubAfter(WinnerOf(*match), match->round);
        } else if (next) {
            winner = tournament.ClubAfter(EntryWithBye(*next, number), next->round);
        } else if (number > 1 && number % 2 == 0) {
            winner = bracket.winners[static_cast<std::size_t>(number / 2 - 1)];
        }
        if (!match && winner.entry) result = {1, 0, winner.isChampion, false};

        if (number < FirstRoundMatches) continue;
        Club* starters = &bracket.starters[static_cast<std::size_t>(number - FirstRoundMatches) * 2];
        if (match) {
            starters[0] =
                tournament.ClubOf(match->championship_user_id_home, match->home_score > match->away_score);
            starters[1] =
                tournament.ClubOf(match->championship_user_id_away, match->away_score > match->home_score);
        } else if (winner.entry) {
            starters[0] = winner;
            starters[0].isWin = true;
        }
    }
    return bracket;
}

}  // namespace game
