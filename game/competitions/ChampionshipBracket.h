#pragma once
#include <array>

#include "game/net/ChampionshipRecords.h"

namespace game {

// The bracket of a knockout tournament with up to 16 clubs. Matches are numbered like the nodes of a binary
// heap: match 1 is the final, and the winners of matches 2n and 2n + 1 play in match n. If a match is
// missing, the club in that branch has a bye.
struct ChampionshipBracket {
    static constexpr int FirstRoundMatches = 8, MatchCount = 2 * FirstRoundMatches - 1;

    struct Club {
        std::shared_ptr<ChampionshipUser> entry;  // null: no club, or not known yet
        // True if the club won its next match. In `winners`, also true if the next round has no results yet.
        bool isWin = false;
        bool isChampion = false;
        bool isRemaining = false;  // still in the tournament, or the champion
    };
    struct Match {
        int homePoint = 0, awayPoint = 0;  // the club with more goals advances; equal: not decided yet
        bool isChampion = false;
        bool hasScore = false;  // false: no match was played, as with a bye
    };

    std::array<Club, MatchCount> winners;              // indexed by match number - 1; the club that advances
    std::array<Match, MatchCount> matches;             // indexed by match number - 1
    std::array<Club, 2 * FirstRoundMatches> starters;  // home and away team of each first-round match

    // Returns true if no clubs play in the branch that leads to this match, as in small tournaments. This is
    // known when the next match has a winner.
    bool IsBranchEmpty(std::size_t index) const {
        if (index + 1 >= FirstRoundMatches) return !starters[(index + 1 - FirstRoundMatches) * 2].entry;
        return index > 0 && !matches[index].hasScore && !winners[index].entry &&
               winners[(index - 1) / 2].entry;
    }

    // Returns nothing before the draw.
    static std::optional<ChampionshipBracket> Of(const List<ChampionshipTournament>& matchList,
                                                 const List<ChampionshipUser>& userList);
};

}  // namespace game
