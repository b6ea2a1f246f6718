#pragma once
#include <optional>
#include <vector>

#include "game/net/ChampionshipRecords.h"

namespace game {

// Trophies that a club has won in past seasons. The top three clubs in each league win medals. The winner of
// each league qualifies for the knockout tournament, whose top four clubs win cups.
struct ClubAchievements {
    enum class Trophy { CupGold, CupSilver, CupBronze, LeagueGold, LeagueSilver, LeagueBronze };
    static constexpr int TrophyCount = 6;

    // Return the display names of the competition and of the ranking in it.
    static std::string CompetitionOf(Trophy trophy);
    static std::string PlacingName(Trophy trophy);

    static bool HasWon(const ChampionshipProfile& season, Trophy trophy);
    // Both functions return no value for seasons in the beginners' division.
    static std::optional<Trophy> CupOf(const ChampionshipProfile& season);
    static std::optional<Trophy> MedalOf(const ChampionshipProfile& season);

    struct TrophyListItemData {
        int division = 0;
        std::vector<int> seasons[TrophyCount];  // indexed by Trophy; latest season first
    };
    // Returns the divisions in which the club has played, with the highest division first.
    static std::vector<TrophyListItemData> ByDivision(const List<ChampionshipProfile>& seasons);
    static int Total(const List<ChampionshipProfile>& seasons);
};

}  // namespace game
