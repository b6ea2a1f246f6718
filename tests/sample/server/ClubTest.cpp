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

namespace {

constexpr std::int64_t now = 1800000000;  // 15 January 2027, 8:00
constexpr std::int64_t hour = 3600;

// The club of a new player.
class ClubTest : public testing::Test {
protected:
    World world;
    MasterTableSet::LookupScope lookupScope{world.Tables()};
    const std::shared_ptr<Club> club = world.Register("device", "Lantern FC", 1001, 1020, now);
};

TEST_F(ClubTest, FreeCoinsAreSpentBeforePaidOnes) {
    constexpr struct {
        int free, paid, price;
        bool isAccepted;
        int freeLeft, paidLeft;
    } cases[] = {
        {.free = 50, .paid = 100, .price = 30, .isAccepted = true, .freeLeft = 20, .paidLeft = 100},
        {.free = 50, .paid = 100, .price = 50, .isAccepted = true, .freeLeft = 0, .paidLeft = 100},
        {.free = 50, .paid = 100, .price = 80, .isAccepted = true, .freeLeft = 0, .paidLeft = 70},
        {.free = 0, .paid = 100, .price = 100, .isAccepted = true, .freeLeft = 0, .paidLeft = 0},
        {.free = 50, .paid = 100, .price = 151, .isAccepted = false, .freeLeft = 50, .paidLeft = 100},
        {.free = 50, .paid = 100, .price = -1, .isAccepted = false, .freeLeft = 50, .paidLeft = 100},
    };
    for (const auto& row : cases) {
        club->point->cash_point_free = row.free;
        club->point->cash_point_paid = row.paid;
        EXPECT_EQ(club->Pay(ItemId::Coins, row.price), row.isAccepted) << row.price;
        EXPECT_EQ(club->point->cash_point_free, row.freeLeft) << row.price;
        EXPECT_EQ(club->point->cash_point_paid, row.paidLeft) << row.price;
    }
}

TEST_F(ClubTest, ClubsLevelUpAtTheRequiredExperience) {
    const int missingExp = ClubDatabase::GetLevelExp(2) - club->user->exp;

    club->AddExperience(missingExp - 1);
    EXPECT_EQ(club->user->level, 1);

    club->AddExperience(1);
    EXPECT_EQ(club->user->level, 2);
    EXPECT_EQ(club->point->vitality, ClubDatabase::Get(2).VitalityMax);
}

// Vitality recovers at a constant rate, regardless of how often it is updated.
TEST_F(ClubTest, VitalityRecoversOverTime) {
    constexpr int spent = 5;
    const int maximum = club->point->vitality_max;
    const int secondsPerPoint = ConfigDatabase::GetConfig<int>("VITALITY_RECOVER_MIN") * 60;
    ASSERT_TRUE(club->SpendVitality(spent, now));

    // There are two updates for each recovered point.
    for (int update = 0; update <= 12; update++) {
        club->RecoverVitality(now + update * secondsPerPoint / 2);
        const int recovered = update / 2;
        EXPECT_EQ(club->point->vitality, std::min(maximum, maximum - spent + recovered)) << update;
        if (recovered < spent)
            EXPECT_EQ(club->point->vitality_recovered_dt, FormatDate(now + spent * secondsPerPoint))
                << update;
    }
}

// The match is simulated an hour after kick-off, but must use the footballers' stamina at kick-off.
TEST_F(ClubTest, MatchesUseTheStaminaAtTheirKickOff) {
    const auto season = JoinSeason(world, *club, now);
    const std::int64_t kickOff = world.CalendarOf(season->season).StartOf(SequencePhase::GroupLeagueMatch);
    for (const auto& footballer : club->footballers) footballer->stamina = 0;
    club->stamina_time = now - 2 * secondsPerDay;  // long enough to recover completely

    AdvanceSeasons(world, *club, kickOff + hour);

    const auto& fixture = *season->fixtures.at(0);
    const bool isHome = club->Footballer(fixture.home->members[0]->id) != nullptr;
    const MatchSide& own = isHome ? *fixture.home : *fixture.away;
    for (int slot = 0; slot < TeamMembers::StartSlotCount; slot++) {
        EXPECT_EQ(own.members[slot]->condition, 100) << slot;
        // The match has cost 30 points, and three have been recovered in the hour since then.
        const auto footballer = club->Footballer(own.members[slot]->id);
        EXPECT_EQ(footballer->stamina, footballer->GetStaminaMax() - 30 + 3) << slot;
    }
}

TEST_F(ClubTest, YesterdaysMatchDoesntCountForTodaysMissions) {
    const std::int64_t monday = ParseDate("2027-01-18 00:00:00"), tuesday = monday + secondsPerDay;
    Club newClub;
    AddDailyLogin(newClub, tuesday);
    AddMissionProgress(newClub, MissionEvent::PlayMatch, monday);
    AddDailyLogin(newClub, tuesday + 60);

    std::map<int, int> progress;  // by mission ID
    for (const auto& mission : newClub.missions) progress[mission->mission_id] = mission->conditional_count;
    for (const auto& mission : newClub.daily_missions)
        progress[mission->mission_id] = mission->progress_count;
    constexpr int totalLogins = 8, totalMatches = 4;
    constexpr int dailyLogin = 101, dailyMatches = 102, weeklyMatches = 202;
    EXPECT_EQ(progress[dailyLogin], 1);
    EXPECT_EQ(progress[dailyMatches], 0);
    EXPECT_EQ(progress[weeklyMatches], 1);
    EXPECT_EQ(progress[totalMatches], 1);
    EXPECT_EQ(progress[totalLogins], 1);
}

TEST_F(ClubTest, ChampionshipMatchesCountForFootballersAndMissions) {
    constexpr int leagueMatches = 14;
    const auto season = JoinSeason(world, *club, now);
    AdvanceSeasons(world, *club, world.CalendarOf(season->season).End() - hour);

    int goals = 0, mostMatches = 0;
    for (const auto& footballer : club->footballers) {
        goals += footballer->goal_cnt;
        mostMatches = std::max(mostMatches, footballer->match_cnt);
    }
    EXPECT_EQ(mostMatches, leagueMatches);
    EXPECT_EQ(goals, season->Self().goal_num);

    constexpr int fiftyMatchesMission = 11;
    const auto mission =
        std::ranges::find(club->missions, fiftyMatchesMission, [](const auto& m) { return m->mission_id; });
    ASSERT_NE(mission, club->missions.end());
    EXPECT_EQ((*mission)->conditional_count, leagueMatches);
}

TEST_F(ClubTest, TheNumberOfFriendsIsLimited) {
    RequestRouter requests;
    AddFriendRequests(requests);
    Caller caller{world, club, now};
    auto requestFriendship = [&](const Club& other) {
        requests.Find("friend/request_friend")->handle(caller, {{"partner_user_id", other.Id()}});
        constexpr bool isImmediate = true;
        SimulateFriends(world, now, isImmediate);
    };

    // The club can only have one friend. This friend request is accepted first, so the next one stays
    // pending.
    club->user->max_friend_count = 1;
    world.AddFriendship(club->Id(), world.Clubs()[2]->Id(), now);
    requestFriendship(*world.Clubs()[0]);
    EXPECT_EQ(
        std::ranges::count_if(world.Friendships(), [](auto& friendship) { return friendship->is_accepted; }),
        1);
    EXPECT_THROW(requestFriendship(*world.Clubs()[1]), Refusal);
}

}  // namespace
