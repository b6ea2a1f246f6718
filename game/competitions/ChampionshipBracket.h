#pragma once
#include <array>

#include "game/net/ChampionshipRecords.h"

namespace game {

// The bracket of a knockout tournament with up to 16 clubs. Matches are numbered like the nodes of a binary
// heap: match 1 is the final, and the winners of matches 2n and 2n + 1 play each other in match n. If a club
// has a bye, there is no match for it in that round.
struct ChampionshipBracket {
    static constexpr int FirstRoundMatches = 8, MatchCount = 2 * FirstRoundMatches - 1;

    struct Club {
        std::shared_ptr<ChampionshipUser> entry;  // null if there is no club, or if it isn't known yet
        // In `firstRoundClubs`: the club has won its first match or had a bye.
        // In `winners`: the club hasn't lost its next match.
        bool isWin = false;
        bool isChampion = false;
        bool isRemaining = false;  // the club hasn't been eliminated
    };
    struct Match {
        enum class Winner { Unknown, Home, Away };

        // The club that advances to the next round. A club with a bye is always Home.
        Winner winner = Winner::Unknown;
        int homePoint = 0, awayPoint = 0;
        bool isChampion = false;   // true if the winner of the tournament played in this match
        bool isScheduled = false;  // false if a club has a bye, or if the match hasn't been scheduled yet
    };

    // `winners` and `matches` are indexed by the match number minus 1.
    std::array<Club, MatchCount> winners;  // the club that advances from each match
    std::array<Match, MatchCount> matches;

    std::array<Club, 2 * FirstRoundMatches> firstRoundClubs;  // home and away club of each first-round match

    // Returns true if a match never takes place, because the tournament has too few clubs. Returns false if
    // this isn't certain yet. `index` is the match number minus 1.
    bool IsBranchEmpty(std::size_t index) const {
        const std::size_t number = index + 1;
        if (number >= FirstRoundMatches) return !firstRoundClubs[(number - FirstRoundMatches) * 2].entry;
        if (number == 1) return false;  // the final always takes place

        // Once the next match has been decided, no further match can be scheduled in this branch.
        const bool isNextMatchDecided = winners[number / 2 - 1].entry != nullptr;
        return isNextMatchDecided && !matches[index].isScheduled && !winners[index].entry;
    }

    // Creates the bracket from the server's records. Returns nullopt if no match has been played yet.
    static std::optional<ChampionshipBracket> Of(const List<ChampionshipTournament>& matchList,
                                                 const List<ChampionshipUser>& userList);
};

}  // namespace game
