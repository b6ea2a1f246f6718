/*
 * Tests how a footballer's outfit is put together from the kit of a club, the footballer's own
 * record and the captain's role. The user's club is a singleton, so the test first writes its kit
 * and logo IDs there and then asks for appearances, which pick them up. Another club's record or a
 * kit from the master data is passed in as an argument instead. The fixture loads the sample
 * tables before each test body runs.
 */
#include "game/models/FootballerAppearance.h"

#include "game/core/Debug.h"
#include "game/masterdata/equipment/UniformDatabase.h"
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

TEST_F(FootballerAppearanceTest, TheBodyTypeDependsOnPositionArmbandAndSleeves) {
    struct Case {
        bool isGoalKeeper, isCaptain;
        BodyType sleeves, body;
    };
    // The goalkeeper's role outweighs the sleeves: FPShort turns into GK or CaptainGK. A field
    // player without the armband gets the sleeves value back unchanged.
    const Case cases[] = {
        {.isGoalKeeper = true, .isCaptain = true, .sleeves = FPShort, .body = CaptainGK},
        {.isGoalKeeper = false, .isCaptain = true, .sleeves = FPShort, .body = CaptainShort},
        {.isGoalKeeper = false, .isCaptain = true, .sleeves = FPLong, .body = CaptainLong},
        {.isGoalKeeper = true, .isCaptain = false, .sleeves = FPShort, .body = GK},
        {.isGoalKeeper = false, .isCaptain = false, .sleeves = FPShort, .body = FPShort},
    };
    for (const Case& c : cases)
        EXPECT_EQ(FootballerAppearance::BodyFor(c.isGoalKeeper, c.isCaptain, c.sleeves), c.body)
            << "goalkeeper " << c.isGoalKeeper << ", captain " << c.isCaptain;
}

TEST_F(FootballerAppearanceTest, FootballersWearTheKitOfTheirClubAndTheirOwnBoots) {
    auto club = TeamManager::Instance();
    // The four IDs all differ, so mixing up kit with logo, or goalkeeper with field player, makes
    // a check below fail.
    club->UserFiledPlayerUniformID = 21;
    club->UserKeeperUniformID = 23;
    club->UserFiledPlayerLogoID = 2;
    club->UserKeeperLogoID = 3;
    club->UserBodyType = FPShort;
    UserFootballer keeper;
    keeper.footballer_id = 10011;
    UserFootballer forward;
    forward.footballer_id = 10101;
    forward.equipment_id = 7021;

    FootballerAppearance appearance = FootballerAppearance::OfUser(keeper, true);
    EXPECT_EQ(appearance.uniformID, 23);
    EXPECT_EQ(appearance.logoID, 3);
    EXPECT_EQ(appearance.bodyType, CaptainGK);
    EXPECT_EQ(appearance.equipmentID, 0);

    appearance = FootballerAppearance::OfUser(forward);
    EXPECT_EQ(appearance.uniformID, 21);
    EXPECT_EQ(appearance.logoID, 2);
    EXPECT_EQ(appearance.equipmentID, 7021);
    // Card 10011 got the goalkeeper kit 23 above. With these flags it gets the field kit 21, so
    // the card alone doesn't decide.
    EXPECT_EQ(FootballerAppearance::InUserKit(10011, false, true).uniformID, 21);

    DebugLogCapture log;  // captures the error message about the unknown kit
    // The record keeps its default values, so the fallback kits apply: 13 for the goalkeeper, 11
    // for the field player. The boots still come from the footballer.
    UserData otherClub;
    appearance = FootballerAppearance::OfOtherUser(otherClub, keeper);
    EXPECT_EQ(appearance.uniformID, 13);
    EXPECT_EQ(appearance.logoID, 1);

    appearance = FootballerAppearance::OfOtherUser(otherClub, forward);
    EXPECT_EQ(appearance.uniformID, 11);
    EXPECT_EQ(appearance.equipmentID, 7021);

    const UniformMaster kit{.Texture1 = 31, .Texture2 = 32, .ChestLogo1 = 3, .ChestLogo2 = 4};
    // Home takes the first texture and chest logo of the kit, 31 and 3, and Away the second, 32
    // and 4.
    for (auto [side, uniform, logo] :
         {std::tuple(FootballerAppearance::Kit::Home, 31, 3), {FootballerAppearance::Kit::Away, 32, 4}}) {
        appearance = FootballerAppearance::InFieldKit(10011, kit, side);
        EXPECT_EQ(appearance.uniformID, uniform);
        EXPECT_EQ(appearance.logoID, logo);
    }
}

}  // namespace
