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
        // True if the club won its next match, or in `winners` also if that match hasn't been played yet.
        bool isWin = false;
        bool isChampion = false;
        bool isRemaining = false;  // the club hasn't been eliminated
    };
    struct Match {
        enum class Winner { Unknown, Home, Away };

        Winner winner = Winner::Unknown;  // a drawn match also has a winner; Home after a bye
        int homePoint = 0, awayPoint = 0;
        bool isChampion = false;  // one of the two clubs won the tournament
        bool hasScore = false;    // false if there was no match because of a bye
    };

    // Both arrays are indexed by the match number - 1.
    std::array<Club, MatchCount> winners;  // the club that advances from each match
    std::array<Match, MatchCount> matches;

    std::array<Club, 2 * FirstRoundMatches> firstRoundClubs;  // home and away club of each first-round match

    // Returns true if no clubs play in the branch of the tree that ends with this match, as is common in
    // small tournaments. For matches after the first round, this is only known when the next match has a
    // winner. `index` is the match number - 1.
    bool IsBranchEmpty(std::size_t index) const {
        if (index + 1 >= FirstRoundMatches)
            return !firstRoundClubs[(index + 1 - FirstRoundMatches) * 2].entry;
        return index > 0 && !matches[index].hasScore && !winners[index].entry &&
               winners[(index - 1) / 2].entry;
    }

    // Creates the bracket from the server's records. Returns no value if the tournament hasn't been drawn
    // yet.
    static std::optional<ChampionshipBracket> Of(const List<ChampionshipTournament>& matchList,
                                                 const List<ChampionshipUser>& userList);
};

}  // namespace game
