/*
 * Checks the footballers and squads of computer clubs: how a footballer's power follows from his
 * abilities and position, and how a squad picks its members out of a list. The fixture fills the
 * tables that the power calculation reads, from the card over its ability row to the correction
 * factors. DebugLogCapture collects the messages about bad data, which the tests compare as well.
 */
#include "game/net/club/ChallengeTeams.h"

#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using enum FootballerGridPositionType;

namespace {

class ChallengeTeams : public testing::Test {
protected:
    ChallengeTeams() {
        SetTable("m_config", R"([{Id: 1, ConfigKey: "BEST_POSITION_CORRECTION_VALUE", Value: "1.1"},
            {Id: 2, ConfigKey: "GOOD_POSITION_CORRECTION_VALUE", Value: "1.05"},
            {Id: 3, ConfigKey: "NORMAL_POSITION_CORRECTION_VALUE", Value: "0.8"}])");
        SetTable(
            "m_footballer",
            "[{Id: 1, AbilityId: 1, PrmUpId: 1}, {Id: 2, AbilityId: 2, PrmUpId: 1}, {Id: 3, AbilityId: 3}]");
        // These 100 points don't enter the power of the first player below: 80 / 8 gives 10,
        // whereas (80 + 100) / 8 would give 22.
        SetTable("m_footballer_prmup", "[{Id: 1, Pas: 100}]");
        SetTable("m_footballer_ability",
                 R"([{Id: 1, BasePosition: 2, MainPosition1: "CAM", SubPosition2: "ST", Pas: 80},
            {Id: 2, BasePosition: 4, MainPosition1: "GK"}, {Id: 3}])");
    }
    ~ChallengeTeams() { engine::World::Clear(); }
};

TEST_F(ChallengeTeams, PowerDependsOnThePosition) {
    MasterChallengeFootballer player{.footballer_id = 1, .level = 1};
    // is_customize is 0, so the abilities are those of card 1: 80 for passing, and 0 for the other seven.
    EXPECT_EQ(player.GetTotalPower(None), 10);

    // From here on, the record's own abilities count instead of those of the card.
    player.is_customize = 1;
    player.pas = player.dri = player.sho = player.cut = player.tkl = player.blk = player.vsn = player.men =
        100;
    EXPECT_EQ(player.GetTotalPower(None), 100);
    // CAM is the card's main position with the factor 1.1, ST a sub position with 1.05, and GK
    // neither, which leaves 0.8.
    EXPECT_EQ(player.GetTotalPower(Cam), 110);
    EXPECT_EQ(player.GetTotalPower(St), 104);  // not 105, due to rounding errors: 839.99994 / 8
    EXPECT_EQ(player.GetTotalPower(Gk), 80);

    // The sum is 350, divided by 5. The outfield abilities are 0 here and would lower the average
    // if they were counted.
    const MasterChallengeFootballer keeper{
        .footballer_id = 2, .is_customize = 1, .sav = 50, .rsh = 60, .sep = 70, .jdg = 80, .rea = 90};
    EXPECT_EQ(keeper.GetTotalPower(None), 70);  // the average of the five goalkeeping abilities

    DebugLogCapture log;
    // Ability row 3 names no base position, so there is no set of abilities to average: the power
    // is 0, and the row is logged.
    player.footballer_id = 3;
    EXPECT_EQ(player.GetTotalPower(None), 0);
    EXPECT_EQ(log.Text(), "wrong position=None AbilityId=3\n");
}

TEST_F(ChallengeTeams, SelectTheirFootballersFromAReply) {
    const auto other = Clone(MasterChallengeFootballer{.id = 4});
    const auto starter = Clone(MasterChallengeFootballer{.id = 5});
    const auto keeper = Clone(MasterChallengeFootballer{.id = 6});
    const auto substitute = Clone(MasterChallengeFootballer{.id = 7});
    MasterChallengeTeam team;
    team.challenge_footballer_id_bench_1 = substitute->id;
    team.challenge_footballer_id_1 = starter->id;
    team.challenge_footballer_id_gk = keeper->id;

    // The slots without an ID match no footballer. They are logged and left out, so the result has
    // three entries, not one for each slot.
    DebugLogCapture log;
    const auto members = team.PickedOutChallengeFootballers({other, starter, keeper, substitute});

    ASSERT_EQ(members.size(), 3u);
    EXPECT_EQ(members[0], substitute);  // the result begins with the bench and ends with the goalkeeper
    EXPECT_EQ(members[1], starter);
    EXPECT_EQ(members[2], keeper);
    EXPECT_TRUE(log.Contains("存在しないチャレンジCPU選手データです。"));
}

}  // namespace
