#pragma once
#include <optional>
#include <vector>

#include "game/net/ChampionshipRecords.h"

namespace game {

// What a club has won, season by season: cups for the first four of the knockout, which only the first of a
// league reaches, and medals for the first three of a league.
struct ClubAchievements {
    enum class Trophy { CupGold, CupSilver, CupBronze, LeagueGold, LeagueSilver, LeagueBronze };
    static constexpr int TrophyCount = 6;

    static std::string CompetitionOf(Trophy trophy);  // its name, and that of the place there
    static std::string PlaceOf(Trophy trophy);

    static bool HasWon(const ChampionshipProfile& season, Trophy trophy);
    static std::optional<Trophy> CupOf(const ChampionshipProfile& season);  // beginners win nothing
    static std::optional<Trophy> MedalOf(const ChampionshipProfile& season);

    struct TrophyListItemData {
        int division = 0;
        std::vector<int> seasons[TrophyCount];  // by trophy, the latest first
    };
    // The highest division first; those in which the club has never played are left out.
    static std::vector<TrophyListItemData> ByDivision(const List<ChampionshipProfile>& seasons);
    static int Total(const List<ChampionshipProfile>& seasons);
};

}  // namespace game
