#pragma once
#include <optional>
#include <vector>

#include "game/net/ChampionshipRecords.h"

namespace game {

// Trophies that a club has won in past seasons. The top three clubs in each league win medals. Afterwards,
// the clubs that finished in the same place play a knockout tournament. Only the tournament of the league
// winners awards cups, to its top four clubs.
struct ClubAchievements {
    enum class Trophy { CupGold, CupSilver, CupBronze, LeagueGold, LeagueSilver, LeagueBronze };
    static constexpr int TrophyCount = 6;
    static bool IsCup(Trophy trophy) { return trophy <= Trophy::CupBronze; }

    static std::string CompetitionOf(Trophy trophy);  // localized name of the league or the tournament
    static std::string PlacingName(Trophy trophy);    // localized placing, such as "Winner"

    static bool HasWon(const ChampionshipProfile& season, Trophy trophy);
    // Return the cup or medal that the club won in a season, if any. Seasons in the beginners' division are
    // ignored.
    static std::optional<Trophy> CupOf(const ChampionshipProfile& season);
    static std::optional<Trophy> MedalOf(const ChampionshipProfile& season);

    struct TrophyListItemData {
        int division = 0;
        // For each trophy (indexed by Trophy), the seasons when it was won, latest season first.
        std::vector<int> seasonsWon[TrophyCount];
    };
    // Returns the trophies for each division in which the club has played, starting with the highest
    // division. Omits the beginners' division.
    static std::vector<TrophyListItemData> ByDivision(const List<ChampionshipProfile>& seasons);
    // Returns the total number of trophies, including those from the beginners' division.
    static int Total(const List<ChampionshipProfile>& seasons);
};

}  // namespace game
