#include "sample/server/Club.h"

#include <gtest/gtest.h>

#include <map>
#include <numeric>

#include "game/masterdata/competition/ClubDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/frame/MasterTableSet.h"
#include "sample/server/Friends.h"
#include "sample/server/Missions.h"
#include "sample/server/RequestRouter.h"
#include "sample/server/World.h"

using namespace game;
using namespace sample;

TEST(ClubTest, FreeCoinsAreSpentBeforePaidOnes) {
    constexpr struct {
        int freeCoins, paidCoins, price;
        bool isAccepted;
        int remainingFree, remainingPaid;
    } cases[] = {{50, 100, 30, true, 20, 100}, {50, 100, 50, true, 0, 100},    {50, 100, 80, true, 0, 70},
                 {0, 100, 100, true, 0, 0},    {50, 100, 151, false, 50, 100}, {50, 100, -1, false, 50, 100}};
    for (const auto& row : cases) {
        Club club;
        club.point->cash_point_free = row.freeCoins;
        club.point->cash_point_paid = row.paidCoins;
        EXPECT_EQ(club.Pay(ItemId::Coins, row.price), row.isAccepted) << row.price;
        EXPECT_EQ(club.point->cash_point_free, row.remainingFree) << row.price;
        EXPECT_EQ(club.point->cash_point_paid, row.remainingPaid) << row.price;
    }
}

TEST(ClubTest, ClubsLevelUpAtTheRequiredExperience) {
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, 1800000000);
    club->AddExperience(ClubDatabase::GetLevelExp(2) - club->user->exp - 1);
    EXPECT_EQ(club->user->level, 1);
    club->AddExperience(1);
    EXPECT_EQ(club->user->level, 2);
    EXPECT_EQ(club->point->vitality, ClubDatabase::Get(2).VitalityMax);
}

// Vitality recovers at a constant rate, regardless of how often it is updated.
TEST(ClubTest, VitalityRecoversOverTime) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, now);
    const int maximum = club->point->vitality_max,
              secondsPerPoint = ConfigDatabase::GetConfig<int>("VITALITY_RECOVER_MIN") * 60;
    ASSERT_TRUE(club->SpendVitality(5, now));
    for (int halfStep = 0; halfStep <= 12; halfStep++) {
        club->RecoverVitality(now + halfStep * secondsPerPoint / 2);
        EXPECT_EQ(club->point->vitality, std::min(maximum, maximum - 5 + halfStep / 2)) << halfStep;
        if (halfStep < 10)
            EXPECT_EQ(club->point->vitality_recovered_dt, FormatDate(now + 5 * secondsPerPoint)) << halfStep;
    }
}

// The match is simulated an hour after kick-off, but must use the footballers' stamina at kick-off.
TEST(ClubTest, MatchesUseTheStaminaAtTheirKickOff) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, now);
    const auto season = JoinSeason(world, *club, now);
    for (const auto& footballer : club->footballers) footballer->stamina = 0;
    club->stamina_time = now - 2 * secondsPerDay;
    AdvanceSeasons(world, *club,
                   world.CalendarOf(season->season).StartOf(SequencePhase::GroupLeagueMatch) + 3600);
    const auto& fixture = *season->fixtures.at(0);
    const auto& own = club->Footballer(fixture.home->members[0]->id) ? *fixture.home : *fixture.away;
    for (int i = 0; i < TeamMembers::StartSlotCount; i++) {
        EXPECT_EQ(own.members[i]->condition, 100) << i;
        const auto footballer = club->Footballer(own.members[i]->id);
        EXPECT_EQ(footballer->stamina, footballer->GetStaminaMax() - 30 + 3) << i;
    }
}

TEST(ClubTest, YesterdaysMatchDoesntCountForTodaysMissions) {
    constexpr std::int64_t monday = 4 * secondsPerDay + 1800000000 / (7 * secondsPerDay) * 7 * secondsPerDay;
    Club club;
    AddDailyLogin(club, monday + secondsPerDay);
    AddMissionProgress(club, MissionEvent::PlayMatch, monday);
    AddDailyLogin(club, monday + secondsPerDay + 60);
    std::map<int, int> progress;
    for (const auto& mission : club.missions) progress[mission->mission_id] = mission->conditional_count;
    for (const auto& mission : club.daily_missions) progress[mission->mission_id] = mission->progress_count;
    constexpr int totalLogins = 8, totalMatches = 4, dailyLogin = 101, dailyMatches = 102,
                  weeklyMatches = 202;
    EXPECT_EQ(progress[dailyLogin], 1);
    EXPECT_EQ(progress[dailyMatches], 0);
    EXPECT_EQ(progress[weeklyMatches], 1);
    EXPECT_EQ(progress[totalMatches], 1);
    EXPECT_EQ(progress[totalLogins], 1);
}

TEST(ClubTest, ChampionshipMatchesCountForFootballersAndMissions) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, now);
    const auto season = JoinSeason(world, *club, now);
    AdvanceSeasons(world, *club, world.CalendarOf(season->season).End() - 3600);
    int goals = 0, mostMatches = 0;
    for (const auto& footballer : club->footballers) {
        goals += footballer->goal_cnt;
        mostMatches = std::max(mostMatches, footballer->match_cnt);
    }
    EXPECT_EQ(mostMatches, 14);
    EXPECT_EQ(goals, season->Self().goal_num);
    constexpr int fiftyMatchesMission = 11;
    const auto mission =
        std::ranges::find(club->missions, fiftyMatchesMission, [](const auto& m) { return m->mission_id; });
    ASSERT_NE(mission, club->missions.end());
    EXPECT_EQ((*mission)->conditional_count, 14);
}

TEST(ClubTest, TheNumberOfFriendsIsLimited) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    Caller caller{world, world.Register("device", "Lantern FC", 1001, 1020, now), now};
    caller.club->user->max_friend_count = 1;
    RequestRouter requests;
    AddFriendRequests(requests);
    auto requestFriendship = [&](const auto& other) {
        requests.Find("friend/request_friend")->handle(caller, {{"partner_user_id", other->Id()}});
        SimulateFriends(world, now, true);
    };
    // The club can only have one friend. This friend request is accepted first, so the next one stays
    // pending.
    world.AddFriendship(caller.club->Id(), world.Clubs()[2]->Id(), now);
    requestFriendship(world.Clubs()[0]);
    EXPECT_EQ(
        std::ranges::count_if(world.Friendships(), [](auto& friendship) { return friendship->is_accepted; }),
        1);
    EXPECT_THROW(requestFriendship(world.Clubs()[1]), Refusal);
}
