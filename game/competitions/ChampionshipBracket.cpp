#include "game/competitions/ChampionshipBracket.h"

#include <algorithm>
#include <map>
#include <set>

#include "game/net/ChampionshipSeasons.h"

namespace game {
namespace {

using MatchPtr = std::shared_ptr<ChampionshipTournament>;

// A level score counts for the away side.
int WinnerOf(const ChampionshipTournament& match) {
    return match.home_score > match.away_score ? match.championship_user_id_home
                                               : match.championship_user_id_away;
}

struct Tree {
    std::map<int, MatchPtr> records;  // by place
    const List<ChampionshipUser>& members;
    int lastRound = 0;   // that has results; 0 before the first ones
    int champion = -1;   // his entry
    std::set<int> isIn;  // the entries of those who are still in the tournament

    Tree(const List<ChampionshipTournament>& matchList, const List<ChampionshipUser>& userList)
        : members(userList) {
        for (const auto& match : matchList)
            if (match) records[match->match_no] = match;
        for (const auto& [place, match] : records)
            if (match->match_result != 0) lastRound = std::max(lastRound, match->round);
        for (const auto& [place, match] : records) {
            if (IsOpen(*match))
                isIn.insert({match->championship_user_id_home, match->championship_user_id_away});
            else if (match->round == lastRound)
                isIn.insert(WinnerOf(*match));
        }
        if (const MatchPtr final = At(1); final && final->match_result != 0) champion = WinnerOf(*final);
    }

    // Others of its round may have results already.
    bool IsOpen(const ChampionshipTournament& match) const {
        return match.round >= lastRound && match.match_result == 0;
    }

    MatchPtr At(int place) const {
        const auto found = records.find(place);
        return found == records.end() ? nullptr : found->second;
    }

    // Whether the club also won the match after that round.
    bool HasWonAfter(int round, const ChampionshipUser& club) const {
        if (champion == -1 && round == lastRound) return true;
        const int place = club.tournament_ranking;
        switch (records.begin()->second->round - round) {
            case 3:
                return place < 5;
            case 2:
                return place < 3;
            case 1:
                return place == 1;
            default:
                return false;
        }
    }

    ChampionshipBracket::Club Show(int entry, bool isWin) const {
        return {MemberOf(members, entry), isWin, entry == champion, isIn.contains(entry)};
    }
    ChampionshipBracket::Club ShowAfter(int entry, int round) const {
        const auto club = MemberOf(members, entry);
        return Show(entry, club && HasWonAfter(round, *club));
    }
};

// Who reaches a match without having played the one before.
int WithoutMatch(const ChampionshipTournament& next, int place) {
    return place % 2 == 0 ? next.championship_user_id_home : next.championship_user_id_away;
}

}  // namespace

std::optional<ChampionshipBracket> ChampionshipBracket::Of(const List<ChampionshipTournament>& matchList,
                                                           const List<ChampionshipUser>& userList) {
    const Tree tree(matchList, userList);
    if (tree.records.empty()) return std::nullopt;
    ChampionshipBracket bracket;
    for (int place = 1; place <= Places; ++place) {
        const auto index = static_cast<std::size_t>(place - 1);
        Club& winner = bracket.winners[index];
        Match& line = bracket.matches[index];
        const MatchPtr match = tree.At(place), next = tree.At(place / 2);
        if (match) {
            line = {match->home_score, match->away_score,
                    tree.champion == match->championship_user_id_home ||
                        tree.champion == match->championship_user_id_away,
                    true};
            if (!tree.IsOpen(*match)) winner = tree.ShowAfter(WinnerOf(*match), match->round);
        } else if (next) {
            winner = tree.ShowAfter(WithoutMatch(*next, place), next->round);
        } else if (place > 1 && place % 2 == 0) {
            winner = bracket.winners[static_cast<std::size_t>(place / 2 - 1)];
        }
        if (!match && winner.entry) line = {1, 0, winner.isChampion, false};

        if (place < FirstRoundPlaces) continue;
        Club* starters = &bracket.starters[static_cast<std::size_t>(place - FirstRoundPlaces) * 2];
        if (match) {
            starters[0] = tree.Show(match->championship_user_id_home, match->home_score > match->away_score);
            starters[1] = tree.Show(match->championship_user_id_away, match->away_score > match->home_score);
        } else if (winner.entry) {
            starters[0] = winner;
            starters[0].isWin = true;
        }
    }
    return bracket;
}

}  // namespace game
