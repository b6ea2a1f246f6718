/*
 * Derives a club's trophies from its season results. HasWon holds the rule for each trophy, and
 * the lookups, lists and totals are all built on it. Cups and medals are counted separately, so a
 * club that wins its league and then the cup has two trophies from that season.
 */
#include "game/social/ClubAchievements.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {
namespace {

using Trophy = ClubAchievements::Trophy;

// Returns the first trophy in the list that the club won in this season, or nothing if it won none of them.
std::optional<Trophy> FirstWon(const ChampionshipProfile& season, std::initializer_list<Trophy> trophies) {
    // HasWon ignores the division, so seasons with division rank 0 are excluded here.
    for (Trophy trophy : trophies)
        if (season.division_rank > 0 && ClubAchievements::HasWon(season, trophy)) return trophy;
    return std::nullopt;
}

ClubAchievements::TrophyListItemData TrophiesWonIn(int division, const List<ChampionshipProfile>& seasons) {
    ClubAchievements::TrophyListItemData trophies{.division = division};
    for (const auto& season : seasons) {
        if (season->division_rank != division) continue;
        // The index doubles as the Trophy value, so TrophyCount must match the enum.
        for (int i = 0; i < ClubAchievements::TrophyCount; ++i)
            if (ClubAchievements::HasWon(*season, static_cast<Trophy>(i)))
                trophies.seasonsWon[i].push_back(season->championship_season_id);
    }
    // Puts the latest season first, whatever the order of the input.
    for (auto& trophySeasons : trophies.seasonsWon) std::ranges::sort(trophySeasons, std::greater());
    return trophies;
}

}  // namespace

std::string ClubAchievements::CompetitionOf(Trophy trophy) {
    return TextOf(IsCup(trophy) ? "PROFILE_ACHIEVEMENT_TOURNAMENT" : "PROFILE_ACHIEVEMENT_LEAGUE");
}

std::string ClubAchievements::PlacingName(Trophy trophy) {
    switch (trophy) {
        case Trophy::CupGold:
        case Trophy::LeagueGold:
            return TextOf("PROFILE_ACHIEVEMENT_VICTORY");
        case Trophy::CupSilver:
        case Trophy::LeagueSilver:
            return TextOf("PROFILE_ACHIEVEMENT_SECOND_PLACE");
        case Trophy::CupBronze:
            // Cup ranks 3 and 4 share this trophy, so the text is not a single place.
            return TextOf("PROFILE_ACHIEVEMENT_BEST4");
        case Trophy::LeagueBronze:
            break;
    }
    return TextOf("PROFILE_ACHIEVEMENT_PLACE", 3);
}

bool ClubAchievements::HasWon(const ChampionshipProfile& season, Trophy trophy) {
    // A missing ranking becomes 0, which matches no trophy.
    const int league = season.group_ranking.value_or(0);
    const int cup = season.tournament_ranking.value_or(0);
    switch (trophy) {
        case Trophy::CupGold:
            // Cups also require the league win: league 2 with cup 1 yields only LeagueSilver.
            return league == 1 && cup == 1;
        case Trophy::CupSilver:
            return league == 1 && cup == 2;
        case Trophy::CupBronze:
            return league == 1 && (cup == 3 || cup == 4);
        case Trophy::LeagueGold:
            return league == 1;
        case Trophy::LeagueSilver:
            return league == 2;
        case Trophy::LeagueBronze:
            return league == 3;
    }
    return false;
}

std::optional<ClubAchievements::Trophy> ClubAchievements::CupOf(const ChampionshipProfile& season) {
    return FirstWon(season, {Trophy::CupGold, Trophy::CupSilver, Trophy::CupBronze});
}

std::optional<ClubAchievements::Trophy> ClubAchievements::MedalOf(const ChampionshipProfile& season) {
    return FirstWon(season, {Trophy::LeagueGold, Trophy::LeagueSilver, Trophy::LeagueBronze});
}

std::vector<ClubAchievements::TrophyListItemData> ClubAchievements::ByDivision(
    const List<ChampionshipProfile>& seasons) {
    std::vector<TrophyListItemData> divisions;
    // A division that was played without winning any trophy still gets an entry, with empty season
    // lists.
    for (int division = MaxtDivision(); division >= static_cast<int>(Division::C); --division) {
        const bool hasPlayed =
            std::ranges::find(seasons, division, &ChampionshipProfile::division_rank) != seasons.end();
        if (hasPlayed) divisions.push_back(TrophiesWonIn(division, seasons));
    }
    return divisions;
}

// One season can count twice: league 1 with cup 2 adds LeagueGold and CupSilver.
int ClubAchievements::Total(const List<ChampionshipProfile>& seasons) {
    int total = 0;
    for (const auto& season : seasons)
        for (int i = 0; i < TrophyCount; ++i)
            if (HasWon(*season, static_cast<Trophy>(i))) ++total;
    return total;
}

}  // namespace game
