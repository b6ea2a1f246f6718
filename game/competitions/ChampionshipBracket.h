#pragma once
#include <array>

#include "game/net/ChampionshipRecords.h"

namespace game {

// A knockout tournament of up to 16 clubs as its bracket shows it. Its matches have the places of a tree: 1
// is the final, and the winners of 2n and 2n + 1 meet at n. Where a match is missing, the club of that branch
// goes on without playing.
struct ChampionshipBracket {
    static constexpr int FirstRoundPlaces = 8, Places = 2 * FirstRoundPlaces - 1;

    struct Club {
        std::shared_ptr<ChampionshipUser> entry;  // null: nobody, or not known yet
        bool isWin = false;                       // it won from here, too
        bool isChampion = false;
        bool isIn = false;  // still in the tournament, or the champion
    };
    struct Match {
        int homePoint = 0, awayPoint = 0;  // who has more goes on; level: nobody yet
        bool isChampion = false;
        bool hasScore = false;  // without one, a club had nobody to play against
    };

    std::array<Club, Places> winners;                 // by place: who came out of that match
    std::array<Match, Places> matches;                // by place
    std::array<Club, 2 * FirstRoundPlaces> starters;  // home and away of each match of the first round

    // Whether nobody comes from that match, as in a small tournament: the next one is known to do without it.
    bool IsBranchEmpty(std::size_t index) const {
        if (index + 1 >= FirstRoundPlaces) return !starters[(index + 1 - FirstRoundPlaces) * 2].entry;
        return index > 0 && !matches[index].hasScore && !winners[index].entry &&
               winners[(index - 1) / 2].entry;
    }

    // Nothing before it is drawn.
    static std::optional<ChampionshipBracket> Of(const List<ChampionshipTournament>& matchList,
                                                 const List<ChampionshipUser>& userList);
};

}  // namespace game
