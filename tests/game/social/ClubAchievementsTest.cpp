#include "game/social/ClubAchievements.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

TEST(ClubAchievements, DependOnThePlacingsInEachSeason) {
    struct Season {
        int number, division;
        std::optional<int> league, cup;
    };
    List<ChampionshipProfile> seasons = Empty;
    for (const Season& s : {Season{4, 2, 1, 1},  // first in the league and in the cup
                            {5, 2, 1, 3},        // first in the league, third in the cup
                            {6, 2, 2, 1},        // second in the league: the result in the cup is ignored
                            {7, 0, 1, std::nullopt},  // beginners' division: the medal only counts in Total
                            {9, 4, 1, std::nullopt},  // a medal, but no cup: the tournament is still running
                            {8, 4, 5, std::nullopt},
                            {10, 4, std::nullopt, std::nullopt}}) {
        auto season = std::make_shared<ChampionshipProfile>();
        season->championship_season_id = s.number;
        season->division_rank = s.division;
        season->group_ranking = s.league;
        season->tournament_ranking = s.cup;
        seasons.push_back(season);
    }
    EXPECT_EQ(ClubAchievements::Total(seasons), 7);
    auto divisions = ClubAchievements::ByDivision(seasons);
    ASSERT_EQ(divisions.size(), 2u);
    EXPECT_EQ(divisions[0].division, 4);
    const std::vector<int> expected[] = {{4}, {}, {5}, {5, 4}, {6}, {}};
    for (int i = 0; i < ClubAchievements::TrophyCount; ++i)
        EXPECT_EQ(divisions[1].seasonsWon[i], expected[i]) << i;
    EXPECT_TRUE(ClubAchievements::ByDivision({}).empty());

    using enum ClubAchievements::Trophy;
    struct {
        std::optional<ClubAchievements::Trophy> cup, medal;
    } won[] = {
        {CupGold, LeagueGold}, {CupBronze, LeagueGold}, {{}, LeagueSilver}, {}, {{}, LeagueGold}, {}, {}};
    for (std::size_t i = 0; i < seasons.size(); ++i) {
        EXPECT_EQ(ClubAchievements::CupOf(*seasons[i]), won[i].cup) << i;
        EXPECT_EQ(ClubAchievements::MedalOf(*seasons[i]), won[i].medal) << i;
    }
}

}  // namespace
