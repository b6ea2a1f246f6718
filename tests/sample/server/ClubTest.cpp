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

TEST(ClubTest, ALevelIsReachedWithItsLastPoint) {
    World world;
    MasterTableSet::LookupScope reading(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, 1800000000);
    club->AddExperience(ClubDatabase::GetLevelExp(2) - club->user->exp - 1);
    EXPECT_EQ(club->user->level, 1);
    club->AddExperience(1);
    EXPECT_EQ(club->user->level, 2);
    EXPECT_EQ(club->point->vitality, ClubDatabase::Get(2).VitalityMax);
}

// Vitality recovers at the same rate, however often it is queried.
TEST(ClubTest, VitalityRecoversOverTime) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::LookupScope reading(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, now);
    const int most = club->point->vitality_max,
              step = ConfigDatabase::GetConfig<int>("VITALITY_RECOVER_MIN") * 60;
    ASSERT_TRUE(club->SpendVitality(5, now));
    for (int half = 0; half <= 12; half++) {
        club->RecoverVitality(now + half * step / 2);
        EXPECT_EQ(club->point->vitality, std::min(most, most - 5 + half / 2)) << half;
        if (half < 10) EXPECT_EQ(club->point->vitality_recovered_dt, FormatDate(now + 5 * step)) << half;
    }
}

// A match that is computed after its kick-off still uses the stamina at the kick-off. Afterwards the
// footballers have recovered for an hour.
TEST(ClubTest, MatchesUseTheStaminaAtTheirKickOff) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::LookupScope reading(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, now);
    const auto season = JoinSeason(world, *club, now);
    for (const auto& footballer : club->footballers) footballer->stamina = 0;
    club->stamina_time = now - 2 * secondsOfDay;
    AdvanceSeasons(world, *club,
                   world.CalendarOf(season->season).StartOf(SequencePhase::GroupLeagueMatch) + 3600);
    const auto& fixture = *season->fixtures.at(0);
    const auto& own = club->Footballer(fixture.home->members[0]->id) ? *fixture.home : *fixture.away;
    for (int i = 0; i < TeamMembers::StartSlots; i++) {
        EXPECT_EQ(own.members[i]->condition, 100) << i;
        const auto footballer = club->Footballer(own.members[i]->id);
        EXPECT_EQ(footballer->stamina, footballer->GetStaminaMax() - 30 + 3) << i;
    }
}

TEST(ClubTest, YesterdaysMatchDoesntCountForTodaysMissions) {
    constexpr std::int64_t monday = 4 * secondsOfDay + 1800000000 / (7 * secondsOfDay) * 7 * secondsOfDay;
    Club club;
    CountLogin(club, monday + secondsOfDay);
    CountMissionEvent(club, MissionEvent::PlayMatch, monday);
    CountLogin(club, monday + secondsOfDay + 60);
    std::map<int, int> counted;
    for (const auto& mission : club.missions) counted[mission->mission_id] = mission->conditional_count;
    for (const auto& mission : club.daily_missions) counted[mission->mission_id] = mission->progress_count;
    constexpr int everyLogin = 8, everyMatch = 4, loginToday = 101, matchesToday = 102, matchesOfWeek = 202;
    EXPECT_EQ(counted[loginToday], 1);
    EXPECT_EQ(counted[matchesToday], 0);
    EXPECT_EQ(counted[matchesOfWeek], 1);
    EXPECT_EQ(counted[everyMatch], 1);
    EXPECT_EQ(counted[everyLogin], 1);
}

TEST(ClubTest, ChampionshipMatchesCountForFootballersAndMissions) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::LookupScope reading(world.Tables());
    auto club = world.Register("device", "Lantern FC", 1001, 1020, now);
    const auto season = JoinSeason(world, *club, now);
    AdvanceSeasons(world, *club, world.CalendarOf(season->season).End() - 3600);
    int goals = 0, most = 0;
    for (const auto& footballer : club->footballers)
        goals += footballer->goal_cnt, most = std::max(most, footballer->match_cnt);
    EXPECT_EQ(most, 14);
    EXPECT_EQ(goals, season->Self().goal_num);
    constexpr int playFifty = 11;
    const auto mission =
        std::ranges::find(club->missions, playFifty, [](const auto& m) { return m->mission_id; });
    ASSERT_NE(mission, club->missions.end());
    EXPECT_EQ((*mission)->conditional_count, 14);
}

TEST(ClubTest, TheNumberOfFriendsIsLimited) {
    constexpr std::int64_t now = 1800000000;
    World world;
    MasterTableSet::LookupScope reading(world.Tables());
    Caller caller{world, world.Register("device", "Lantern FC", 1001, 1020, now), "", now};
    caller.club->user->max_friend_count = 1;
    RequestRouter requests;
    AddFriendRequests(requests);
    auto ask = [&](const auto& other) {
        requests.Find("friend/request_friend")->make(caller, {{"partner_user_id", other->Id()}});
        SimulateFriends(world, now, true);
    };
    world.AddFriendship(caller.club->Id(), world.Clubs()[2]->Id(), now);  // there is room for one friend only
    ask(world.Clubs()[0]);
    EXPECT_EQ(std::ranges::count_if(world.Friendships(), [](auto& known) { return known->is_accepted; }), 1);
    EXPECT_THROW(ask(world.Clubs()[1]), Refusal);
}
