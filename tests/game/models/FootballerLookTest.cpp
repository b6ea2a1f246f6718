/*
 * Tests which body, kit, logo and boots a footballer gets from his role, his own record and his
 * club. The user's kit is read from the TeamManager singleton, which therefore has to be filled
 * before the looks are requested, while another club comes in as an argument.
 */
#include "game/models/FootballerLook.h"

#include "game/core/Debug.h"
#include "game/net/PlayerRecords.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballer.h"
#include "tests/game/core/Stage.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using enum BodyType;

namespace {

class FootballerLookTest : public Stage {
protected:
    FootballerLookTest() { SetSampleTables(); }
};

TEST_F(FootballerLookTest, TheBodyFollowsFromPlaceArmbandAndSleeves) {
    struct Case {
        bool isGoalKeeper, isCaptain;
        BodyType sleeves, body;
    };
    // Only the first element names its type; the braces after it are converted to Case. The
    // sleeves show through only for field players.
    for (const Case& c : {Case{true, true, FPShort, CaptainGK},
                          {false, true, FPShort, CaptainShort},
                          {false, true, FPLong, CaptainLong},
                          {true, false, FPShort, GK},
                          {false, false, FPShort, FPShort}})
        EXPECT_EQ(FootballerLook::BodyFor(c.isGoalKeeper, c.isCaptain, c.sleeves), c.body);
}

TEST_F(FootballerLookTest, EverybodyWearsHisClubsKitAndHisOwnBoots) {
    auto club = TeamManager::Instance();
    club->UserFiledPlayerUniformID = 21, club->UserKeeperUniformID = 23;
    club->UserFiledPlayerLogoID = club->UserKeeperLogoID = 2;
    club->UserBodyType = FPShort;
    UserFootballer keeper, forward;
    // The goalkeeper gets no equipment ID, so his look must report 0 for the boots.
    keeper.footballer_id = 10011, forward.footballer_id = 10101;
    forward.equipment_id = 7021;
    FootballerLook look = FootballerLook::OfUser(keeper, true);
    EXPECT_EQ(look.uniformID, 23);
    EXPECT_EQ(look.bodyType, CaptainGK);
    EXPECT_EQ(look.equipmentID, 0);
    look = FootballerLook::OfUser(forward);
    EXPECT_EQ(look.uniformID, 21);
    EXPECT_EQ(look.equipmentID, 7021);
    // The goalkeeper's card gets the field kit 21 here instead of 23, because the flags count and
    // not the card.
    EXPECT_EQ(FootballerLook::InUserKit(10011, false, true).uniformID, 21);

    DebugCapture lines;  // a kit that nobody knows
    // With its default values this club leads to the fallback goalkeeper kit 13 and logo 1.
    UserData other;
    look = FootballerLook::OfOtherUser(other, keeper);
    EXPECT_EQ(look.uniformID, 13);
    EXPECT_EQ(look.logoID, 1);
}

}  // namespace
