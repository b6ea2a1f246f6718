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
        SetTable("m_footballer_prmup", "[{Id: 1, Pas: 100}]");
        SetTable("m_footballer_ability",
                 R"([{Id: 1, BasePosition: 2, MainPosition1: "CAM", SubPosition2: "ST", Pas: 80},
            {Id: 2, BasePosition: 4, MainPosition1: "GK"}, {Id: 3}])");
    }
    ~ChallengeTeams() { engine::World::Clear(); }
};

TEST_F(ChallengeTeams, PowerDependsOnThePosition) {
    MasterChallengeFootballer player;
    player.footballer_id = 1;
    player.level = 1;
    EXPECT_EQ(player.GetTotalPower(None), 10);  // is_customize is 0, so the abilities are those of card 1
    player.is_customize = 1;
    player.pas = player.dri = player.sho = player.cut = player.tkl = player.blk = player.vsn = player.men =
        100;
    EXPECT_EQ(player.GetTotalPower(None), 100);
    EXPECT_EQ(player.GetTotalPower(Cam), 110);
    EXPECT_EQ(player.GetTotalPower(St), 104);  // not 105, due to rounding errors: 839.99994 / 8
    EXPECT_EQ(player.GetTotalPower(Gk), 80);

    MasterChallengeFootballer keeper;
    keeper.footballer_id = 2;
    keeper.is_customize = 1;
    keeper.sav = 50;
    keeper.rsh = 60;
    keeper.sep = 70;
    keeper.jdg = 80;
    keeper.rea = 90;
    EXPECT_EQ(keeper.GetTotalPower(None), 70);

    player.footballer_id = 3;
    DebugLogCapture log;
    EXPECT_EQ(player.GetTotalPower(None), 0);
    EXPECT_EQ(log.Text(), "wrong position=None AbilityId=3\n");
}

TEST_F(ChallengeTeams, SelectTheirFootballersFromAReply) {
    MasterChallengeTeam team;
    team.challenge_footballer_id_bench_1 = 7;
    team.challenge_footballer_id_1 = 5;
    team.challenge_footballer_id_gk = 6;
    List<MasterChallengeFootballer> all;
    for (int id : {4, 5, 6, 7}) {
        all.push_back(std::make_shared<MasterChallengeFootballer>());
        all.back()->id = id;
    }
    DebugLogCapture log;
    auto members = team.PickedOutChallengeFootballers(all);
    ASSERT_EQ(members.size(), 3u);
    EXPECT_EQ(members[0], all[3]);  // the result begins with the bench and ends with the goalkeeper
    EXPECT_EQ(members[1], all[1]);
    EXPECT_EQ(members[2], all[2]);
    EXPECT_TRUE(log.Contains("存在しないチャレンジCPU選手データです。"));
}

}  // namespace
