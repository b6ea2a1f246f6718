#include "sample/server/Club.h"

#include <gtest/gtest.h>

#include <numeric>

#include "game/masterdata/frame/MasterTableSet.h"
#include "sample/server/World.h"

using namespace game;
using namespace sample;

TEST(ClubTest, CoinsThatWereGivenAreSpentBeforeBoughtOnes) {
    constexpr struct {
        int given, bought, price;
        bool isPaid;
        int givenLeft, boughtLeft;
    } cases[] = {{50, 100, 30, true, 20, 100}, {50, 100, 50, true, 0, 100},    {50, 100, 80, true, 0, 70},
                 {0, 100, 100, true, 0, 0},    {50, 100, 151, false, 50, 100}, {50, 100, -1, false, 50, 100}};
    for (const auto& row : cases) {
        Club club;
        club.point->cash_point_free = row.given, club.point->cash_point_paid = row.bought;
        EXPECT_EQ(club.Pay(ItemId::Coins, row.price), row.isPaid) << row.price;
        EXPECT_EQ(club.point->cash_point_free, row.givenLeft) << row.price;
        EXPECT_EQ(club.point->cash_point_paid, row.boughtLeft) << row.price;
    }
}

TEST(ClubTest, FootballersRememberTheChampionship) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::Reading reading(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, now);
    const auto season = JoinSeason(world, *club, now);
    AdvanceSeasons(world, *club, world.CalendarOf(season->season).End() - 3600);
    int goals = 0, most = 0;
    for (const auto& footballer : club->footballers)
        goals += footballer->goal_cnt, most = std::max(most, footballer->match_cnt);
    EXPECT_EQ(most, 14);
    EXPECT_EQ(goals, season->Self().goal_num);
}
