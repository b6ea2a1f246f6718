/*
 * Checks how the results of a season turn into trophies, with a medal for the league and a cup for
 * the tournament. The cases are used twice: one test examines each season alone, and Seasons turns
 * them into a list for the total, the grouping by division and the row on the screen. Changing a
 * case therefore also affects the numbers that these later tests expect.
 */
#include "game/social/ClubAchievements.h"

#include <gtest/gtest.h>

#include "game/social/AchievementRows.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;
using enum ClubAchievements::Trophy;

namespace {

constexpr int beginners = 0;  // division

const struct {
    ChampionshipProfile season;
    // A case that leaves one of these out expects no such trophy.
    std::optional<ClubAchievements::Trophy> cup, medal;  // expected trophies
} cases[] = {
    {.season = {.championship_season_id = 4, .division_rank = 1, .group_ranking = 1, .tournament_ranking = 1},
     .cup = CupGold,
     .medal = LeagueGold},
    {.season = {.championship_season_id = 5, .division_rank = 1, .group_ranking = 1, .tournament_ranking = 3},
     .cup = CupBronze,
     .medal = LeagueGold},
    // Only the winner of the league can win a cup.
    {.season = {.championship_season_id = 6, .division_rank = 1, .group_ranking = 2, .tournament_ranking = 1},
     .medal = LeagueSilver},
    // The beginners' medals only count in Total.
    {.season = {.championship_season_id = 7, .division_rank = beginners, .group_ranking = 1}},
    // The tournament is still running.
    {.season = {.championship_season_id = 9, .division_rank = 4, .group_ranking = 1}, .medal = LeagueGold},
    {.season = {.championship_season_id = 8, .division_rank = 4, .group_ranking = 5}},
    // The league is still running.
    {.season = {.championship_season_id = 10, .division_rank = 4}},
};

List<ChampionshipProfile> Seasons() {
    List<ChampionshipProfile> seasons = Empty;
    for (const auto& c : cases) seasons.push_back(Clone(c.season));
    return seasons;
}

TEST(ClubAchievements, TrophiesDependOnThePlacings) {
    for (const auto& [season, cup, medal] : cases) {
        EXPECT_EQ(ClubAchievements::CupOf(season), cup) << "season " << season.championship_season_id;
        EXPECT_EQ(ClubAchievements::MedalOf(season), medal) << "season " << season.championship_season_id;
    }
}

TEST(ClubAchievements, OnlyTheWinnerOfTheLeagueCanWinACup) {
    // The places 3 and 4 both win bronze, and the empty last entry stands for place 5, which wins
    // nothing.
    const std::optional<ClubAchievements::Trophy> cups[] = {CupGold, CupSilver, CupBronze, CupBronze, {}};
    for (int place = 1; place <= std::ssize(cups); ++place) {
        ChampionshipProfile season{.division_rank = 1, .group_ranking = 1, .tournament_ranking = place};
        EXPECT_EQ(ClubAchievements::CupOf(season), cups[place - 1]) << "place " << place;
        season.group_ranking = 2;
        EXPECT_FALSE(ClubAchievements::CupOf(season)) << "place " << place;
    }
}

// CupOf and MedalOf yield only six trophies for these seasons. The seventh is the medal of season
// 7, so Total can't simply add up their results.
TEST(ClubAchievements, TotalIncludesTheBeginnersDivision) {
    // Two trophies in each of the seasons 4 and 5, and one in each of the seasons 6, 7 and 9.
    EXPECT_EQ(ClubAchievements::Total(Seasons()), 2 * 2 + 3);
}

TEST(ClubAchievements, SeasonsAreListedByDivisionAndTrophy) {
    SetSampleTables();
    // The seven seasons give two entries, with division 4 before division 1. The beginners' season
    // has no entry.
    const auto divisions = ClubAchievements::ByDivision(Seasons());
    ASSERT_EQ(divisions.size(), 2u);
    EXPECT_EQ(divisions[0].division, 4);

    // The index is the value of the trophy. Season 4 won the gold cup at index 0 and season 5 the
    // bronze cup at index 2. Both won the gold medal at index 3, where the later season comes
    // first.
    const std::vector<int> seasonsWon[] = {{4}, {}, {5}, {5, 4}, {6}, {}};
    for (int i = 0; i < ClubAchievements::TrophyCount; ++i)
        EXPECT_EQ(divisions[1].seasonsWon[i], seasonsWon[i]) << "trophy " << i;

    EXPECT_TRUE(ClubAchievements::ByDivision({}).empty());
}

using TrophyRow = TouchFixture;

TEST_F(TrophyRow, ShowsHowOftenTheClubHasWonATrophy) {
    SetSampleTables();
    auto row = engine::Instantiate<TrophyListItem>("UI/Club/Prefabs/TrophyRow");
    row->SetupNode(ClubAchievements::ByDivision(Seasons())[1]);  // two league titles, one second place

    // The counters are numbered from 1, so Count4 shows index 3 of seasonsWon, which holds the
    // seasons 5 and 4. Count2 shows index 1, which is empty, and stays visible with a 0.
    EXPECT_TRUE(row->Object()->Find("Count4")->ActiveSelf());
    EXPECT_EQ(row->Object()->Find("Count4")->GetInChildren<engine::Text>()->GetText(), "2");
    EXPECT_TRUE(row->Object()->Find("Count2")->ActiveSelf());
    EXPECT_EQ(row->Object()->Find("Count2")->GetInChildren<engine::Text>()->GetText(), "0");
}

}  // namespace
