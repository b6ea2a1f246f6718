#pragma once
#include <array>

#include "game/net/ChampionshipRecords.h"

namespace game {

// The bracket of a knockout tournament with up to 16 clubs. Matches are numbered like the nodes of a binary
// heap: match 1 is the final, and the winners of matches 2n and 2n + 1 play each other in match n. If a match
// doesn't exist, the club in its branch of the tree has a bye.
struct ChampionshipBracket {
    static constexpr int FirstRoundMatches = 8, MatchCount = 2 * FirstRoundMatches - 1;

    struct Club {
        std::shared_ptr<ChampionshipUser> entry;  // null if there is no club, or if it isn't known yet
        // In `firstRoundClubs`: true if the club won its first match or had a bye. In `winners`: false if the
        // club lost its next match.
        bool isWin = false;
        bool isChampion = false;
        bool isRemaining = false;  // the club hasn't been eliminated
    };
    struct Match {
        enum class Winner { Unknown, Home, Away };

        // The club that advances, even if the match was drawn. Home if there was no match because of a bye.
        Winner winner = Winner::Unknown;
        int homePoint = 0, awayPoint = 0;
        bool isChampion = false;  // the tournament's champion played in this match
        bool hasScore = false;    // false if there was no match because of a bye
    };

    // Both arrays are indexed by the match number minus 1.
    std::array<Club, MatchCount> winners;  // the club that advances from each match
    std::array<Match, MatchCount> matches;

    std::array<Club, 2 * FirstRoundMatches> firstRoundClubs;  // home and away club of each first-round match

    // Returns true if a match doesn't exist because no clubs play in its branch of the tree, which is common
    // in small tournaments. After the first round, returns false until the next match has a winner, because
    // until then the clubs may just be unknown. `index` is the match number minus 1.
    bool IsBranchEmpty(std::size_t index) const {
        if (index + 1 >= FirstRoundMatches)
            return !firstRoundClubs[(index + 1 - FirstRoundMatches) * 2].entry;
        return index > 0 && !matches[index].hasScore && !winners[index].entry &&
               winners[(index - 1) / 2].entry;
    }

    // Creates the bracket from the server's records. Returns nullopt if the draw hasn't taken place yet.
    static std::optional<ChampionshipBracket> Of(const List<ChampionshipTournament>& matchList,
                                                 const List<ChampionshipUser>& userList);
};

}  // namespace game
