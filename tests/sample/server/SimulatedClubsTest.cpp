#include "sample/server/SimulatedClubs.h"

#include <gtest/gtest.h>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/VitalDatabase.h"
#include "game/masterdata/frame/MasterTableSet.h"
#include "game/net/club/ChallengeTeams.h"
#include "sample/competitions/ComputerTeams.h"
#include "sample/server/World.h"

using namespace game;
using namespace sample;

namespace {

constexpr std::int64_t now = 1800000000;

class SimulatedClubsTest : public testing::Test {
protected:
    static int PowerOf(const Club& club) { return club.Power(*club.CurrentTeam(TeamType::Championship)); }
    static bool HaveNoCommonPersons(const MatchSide& home, const MatchSide& away) {
        std::vector<int> common;
        std::ranges::set_intersection(PersonsOf(home), PersonsOf(away), std::back_inserter(common));
        return common.empty();
    }

    World world;
    MasterTableSet::LookupScope lookupScope{world.Tables()};
    std::shared_ptr<Club> newClub = world.Register("device", "Lantern FC", 1001, 1020, now);
};

TEST_F(SimulatedClubsTest, HigherDivisionsHaveStrongerClubs) {
    int previousPower = PowerOf(*newClub);
    for (int division = 0; division < 5; division++) {
        int sum = 0, count = 0;
        std::set<int> emblems;
        for (int id : SimulatedClubs::FindOpponents(world.Clubs(), division, previousPower)) {
            if (count == 14) break;
            auto club = world.Find(id);
            ASSERT_TRUE(club) << id;
            EXPECT_EQ(PersonsOf(SideOf(*club, *club->CurrentTeam(TeamType::Championship), now)).size(), 18u);
            EXPECT_TRUE(emblems.insert(club->user->base_emblem_id).second) << id;
            sum += PowerOf(*club);
            count++;
        }
        EXPECT_GT(sum / count, previousPower * 21 / 20) << division;
        EXPECT_LT(sum / count, previousPower * 6 / 5) << division;
        previousPower = sum / count;
    }
}

// In a new player's first challenges and first season, the opponents' squads don't contain any footballer
// from the player's squad.
TEST_F(SimulatedClubsTest, OpponentsOfANewClubFieldOtherFootballers) {
    MatchSide own = SideOf(*newClub, *newClub->CurrentTeam(TeamType::Championship), now);
    const auto otherFootballers = ComputerTeams::Footballers(PersonsOf(own));
    const auto allFootballers = ComputerTeams::Footballers();
    for (const auto& team : ComputerTeams::Teams()) {
        MatchSide adapted = SideOf(*team, otherFootballers), original = SideOf(*team, allFootballers);
        EXPECT_EQ(PersonsOf(adapted).size(), 18u);
        EXPECT_TRUE(HaveNoCommonPersons(own, adapted)) << team->id;
        // Footballers who already play for the player's club are replaced by others of similar strength.
        for (int i = 0; i < TeamMembers::StartSlotCount; i++)
            EXPECT_NEAR(adapted.members[i]->PowerOn(0), original.members[i]->PowerOn(0), 3) << team->id;
    }
    const int neighbour = SimulatedClubs::FindOpponents(world.Clubs(), 0, PowerOf(*newClub)).front();
    newClub->user->equip_emblem_id = world.Find(neighbour)->user->equip_emblem_id;
    auto season = JoinSeason(world, *newClub, now);
    EXPECT_EQ(season->members.size(), 16u);
    for (const auto& member : season->members)
        EXPECT_NE(member->user_id, neighbour) << "a club with the same emblem can't be an opponent";
    AdvanceSeasons(world, *newClub, world.CalendarOf(season->season).End() - 3600);
    EXPECT_EQ(season->fixtures.size(), 14u);
    for (const auto& fixture : season->fixtures)
        EXPECT_TRUE(HaveNoCommonPersons(*fixture->home, *fixture->away));
}

TEST_F(SimulatedClubsTest, OpponentsOfALargeClubFieldOtherFootballers) {
    auto club = world.AddSampleClub("another device", now);
    MatchSide own = SideOf(*club, *club->CurrentTeam(TeamType::Championship), now);
    for (int division = 0; division < 5; division++)
        for (int id : SimulatedClubs::FindOpponents(world.Clubs(), division, PowerOf(*club))) {
            auto other = world.Find(id);
            EXPECT_TRUE(HaveNoCommonPersons(
                own, SideOf(*other, *other->CurrentTeam(TeamType::Championship), now, PersonsOf(own))))
                << id;
        }
}

TEST_F(SimulatedClubsTest, ATeamTalkReplacesTheDailyForm) {
    const std::int64_t today = Now();
    for (int i = 0; i < UserTeam::SlotCount; i++)
        newClub->footballers[i]->get_dt = FormatDate(today - i * secondsPerDay - 3600);
    auto squad = [&] { return SideOf(*newClub, *newClub->CurrentTeam(TeamType::Challenge), today).members; };
    for (const auto& member : squad())
        EXPECT_EQ(member->vital, newClub->Footballer(member->id)->GetVitalCurrent({}).PrmUpVal);
    for (const auto& footballer : newClub->footballers) footballer->vital_boost_dt = FormatDate(today);
    for (const auto& member : squad()) EXPECT_EQ(member->vital, 10);
}

}  // namespace
