#include "game/models/FootballerAppearance.h"

#include "game/core/Debug.h"
#include "game/net/PlayerRecords.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballer.h"
#include "tests/game/core/GameFixture.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using enum BodyType;

namespace {

class FootballerAppearanceTest : public GameFixture {
protected:
    FootballerAppearanceTest() { SetSampleTables(); }
};

TEST_F(FootballerAppearanceTest, TheBodyFollowsFromPlaceArmbandAndSleeves) {
    struct Case {
        bool isGoalKeeper, isCaptain;
        BodyType sleeves, body;
    };
    for (const Case& c : {Case{true, true, FPShort, CaptainGK},
                          {false, true, FPShort, CaptainShort},
                          {false, true, FPLong, CaptainLong},
                          {true, false, FPShort, GK},
                          {false, false, FPShort, FPShort}})
        EXPECT_EQ(FootballerAppearance::BodyFor(c.isGoalKeeper, c.isCaptain, c.sleeves), c.body);
}

TEST_F(FootballerAppearanceTest, EverybodyWearsHisClubsKitAndHisOwnBoots) {
    auto club = TeamManager::Instance();
    club->UserFiledPlayerUniformID = 21, club->UserKeeperUniformID = 23;
    club->UserFiledPlayerLogoID = club->UserKeeperLogoID = 2;
    club->UserBodyType = FPShort;
    UserFootballer keeper, forward;
    keeper.footballer_id = 10011, forward.footballer_id = 10101;
    forward.equipment_id = 7021;
    FootballerAppearance look = FootballerAppearance::OfUser(keeper, true);
    EXPECT_EQ(look.uniformID, 23);
    EXPECT_EQ(look.bodyType, CaptainGK);
    EXPECT_EQ(look.equipmentID, 0);
    look = FootballerAppearance::OfUser(forward);
    EXPECT_EQ(look.uniformID, 21);
    EXPECT_EQ(look.equipmentID, 7021);
    EXPECT_EQ(FootballerAppearance::InUserKit(10011, false, true).uniformID, 21);

    DebugCapture lines;  // an unknown kit is logged
    UserData other;
    look = FootballerAppearance::OfOtherUser(other, keeper);
    EXPECT_EQ(look.uniformID, 13);
    EXPECT_EQ(look.logoID, 1);
}

}  // namespace
