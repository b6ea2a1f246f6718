/*
 * Checks the opponents that a club meets: how strong they are in each division, which footballers
 * they field and which emblems they carry. Clubs and computer teams are turned into a MatchSide by
 * SideOf, and the tests compare the sets of persons on two sides. The fixture provides a world
 * with one newly registered club, from which most of the tests start. The last test leaves
 * opponents aside and follows the form value of the club's own footballers into the side.
 */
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

// A fixed time, so that registration and the season don't depend on the day the tests run.
constexpr std::int64_t now = 1800000000;

class SimulatedClubsTest : public testing::Test {
protected:
    // Without opponentPersons the club fields its usual side. With them, the side has to do
    // without these persons.
    static MatchSide ChampionshipSideOf(const Club& club, const std::set<int>& opponentPersons = {}) {
        return SideOf(club, *club.CurrentTeam(TeamType::Championship), now, opponentPersons);
    }
    static int PowerOf(const Club& club) { return club.Power(*club.CurrentTeam(TeamType::Championship)); }
    // set_intersection needs both inputs in ascending order, which the sets of persons have.
    static bool HaveNoCommonPersons(const MatchSide& home, const MatchSide& away) {
        std::vector<int> common;
        std::ranges::set_intersection(PersonsOf(home), PersonsOf(away), std::back_inserter(common));
        return common.empty();
    }

    // The order of these members matters: the scope and the club are both made from the world, so
    // it has to be constructed first and destroyed last.
    World world;
    MasterTableSet::LookupScope lookupScope{world.Tables()};
    std::shared_ptr<Club> newClub = world.Register("device", "Lantern FC", 1001, 1020, now);
};

// The average power of the opponents rises by 5 % to 20 % from one division to the next, and more after the
// first season, in which a new club makes the most progress.
TEST_F(SimulatedClubsTest, HigherDivisionsHaveStrongerClubs) {
    constexpr int opponentCount = 14;
    // The new club itself is the yardstick for division 0. After that, each division is measured
    // against the average of the one below.
    int previousPower = PowerOf(*newClub);
    for (int division = 0; division < 5; division++) {
        SCOPED_TRACE(division);
        auto opponents = SimulatedClubs::FindOpponents(world.Clubs(), division, previousPower);
        // This has to stop the test, since resize would otherwise fill a short list with ids of 0.
        ASSERT_GE(opponents.size(), opponentCount);
        opponents.resize(opponentCount);

        int totalPower = 0;
        std::set<int> emblems;
        for (int id : opponents) {
            const auto club = world.Find(id);
            ASSERT_TRUE(club) << id;
            // A person fielded twice would count once in the set and make it smaller than 18.
            EXPECT_EQ(PersonsOf(ChampionshipSideOf(*club)).size(), 18u) << id;
            EXPECT_TRUE(emblems.insert(club->user->base_emblem_id).second) << id;
            totalPower += PowerOf(*club);
        }
        const int power = totalPower / opponentCount;
        // With a previous power of 1000, the average must be above 1050 and below 1200, or below
        // 1400 in division 1.
        EXPECT_GT(power, previousPower * 105 / 100);
        const int maxRise = division == 1 ? 40 : 20;
        EXPECT_LT(power, previousPower * (100 + maxRise) / 100);
        previousPower = power;
    }
}

// In a new player's first challenges and first season, the opponents' squads don't contain any footballer
// from the player's squad.
TEST_F(SimulatedClubsTest, OpponentsOfANewClubFieldOtherFootballers) {
    const MatchSide own = ChampionshipSideOf(*newClub);
    // This pool leaves out everyone in the player's squad, while the next one is complete.
    const auto otherFootballers = ComputerTeams::Footballers(PersonsOf(own));
    const auto allFootballers = ComputerTeams::Footballers();
    for (const auto& team : ComputerTeams::Teams()) {
        SCOPED_TRACE(team->id);
        // Both sides come from the same team and differ only in the pool, so they can be compared
        // slot by slot.
        const MatchSide adapted = SideOf(*team, otherFootballers), original = SideOf(*team, allFootballers);
        EXPECT_EQ(PersonsOf(adapted).size(), 18u);
        EXPECT_TRUE(HaveNoCommonPersons(own, adapted));
        // Footballers who already play for the player's club are replaced by others of similar strength.
        for (int slot = 0; slot < TeamMembers::StartSlotCount; slot++)
            EXPECT_NEAR(adapted.members[slot]->PowerOn(0), original.members[slot]->PowerOn(0), 3) << slot;
    }

    const int neighbour = SimulatedClubs::FindOpponents(world.Clubs(), 0, PowerOf(*newClub)).front();
    // The player's club takes the emblem of its first candidate, so that there is a clash to
    // avoid. This must happen before JoinSeason picks the opponents.
    newClub->user->equip_emblem_id = world.Find(neighbour)->user->equip_emblem_id;
    const auto season = JoinSeason(world, *newClub, now);
    EXPECT_EQ(season->members.size(), 16u);
    std::set<int> emblems;
    // Members with a user_id of 0 are left out of the emblem check.
    for (const auto& member : season->members)
        if (member->user_id)
            EXPECT_TRUE(emblems.insert(world.Find(member->user_id)->user->equip_emblem_id).second)
                << "clubs with the same emblem can't be opponents";

    // One hour before the end, the season is still running but its fixtures can be expected to be
    // there.
    AdvanceSeasons(world, *newClub, world.CalendarOf(season->season).End() - 3600);
    EXPECT_EQ(season->fixtures.size(), 14u);
    for (const auto& fixture : season->fixtures)
        EXPECT_TRUE(HaveNoCommonPersons(*fixture->home, *fixture->away)) << fixture->match_id;
}

TEST_F(SimulatedClubsTest, OpponentsOfALargeClubFieldOtherFootballers) {
    const auto club = world.AddSampleClub("another device", now);
    const MatchSide own = ChampionshipSideOf(*club);
    for (int division = 0; division < 5; division++)
        for (int id : SimulatedClubs::FindOpponents(world.Clubs(), division, PowerOf(*club))) {
            // Here the club's persons are passed in explicitly, and the opponent has to replace
            // those it shares with the club. This must work in all five divisions, whatever the
            // difference in power.
            const MatchSide opponent = ChampionshipSideOf(*world.Find(id), PersonsOf(own));
            EXPECT_TRUE(HaveNoCommonPersons(own, opponent)) << id;
        }
}

TEST_F(SimulatedClubsTest, ATeamTalkReplacesTheDailyForm) {
    const std::int64_t today = Now();
    // The side is built anew on each call, so it picks up the changes made to the footballers in
    // between.
    auto squad = [&] { return SideOf(*newClub, *newClub->CurrentTeam(TeamType::Challenge), today).members; };

    // The daily form depends on how many days ago the footballer joined the club.
    for (int slot = 0; slot < UserTeam::SlotCount; slot++)
        newClub->footballers[slot]->get_dt = FormatDate(today - slot * secondsPerDay - 3600);
    // The footballer in slot 0 joined an hour ago, the one in slot 1 a day and an hour ago, and so
    // on, so the slots cover different days of the form cycle.
    for (const auto& member : squad())
        EXPECT_EQ(member->vital, newClub->Footballer(member->id)->GetVitalCurrent({}).PrmUpVal) << member->id;

    // With the boost dated today, each member must have 10, whatever form the different joining
    // dates gave before.
    for (const auto& footballer : newClub->footballers) footballer->vital_boost_dt = FormatDate(today);
    for (const auto& member : squad()) EXPECT_EQ(member->vital, 10) << member->id;
}

}  // namespace
