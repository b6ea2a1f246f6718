/*
 * Looks up pickup rows by action type, action result, shoot result and grid cell. Table order
 * decides between several matching rows, and a miss gives an empty result and a log line.
 */
#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

TEST(MatchHighlightPickup, TheFirstMatchingRowIsUsed) {
    SetTable("m_match_highlight_pickup", R"([
        {Id: 1, ActionType: 1, ActionResult: 1, ShootResult: 1, GridNum: 23},
        {Id: 2, ActionType: 1, ActionResult: 1, ShootResult: 1, ShootType: 4, GridNum: 0},
        {Id: 3, ActionType: 1, ActionResult: 1, ShootResult: 1, GridNum: 33},
        {Id: 4, ActionType: 1, ActionResult: 1, ShootResult: 2, GridNum: 23}])");

    // Row 2 would match cell 23 too, but row 1 comes first. For cell 33, row 2 likewise wins over
    // the exact row 3.
    EXPECT_EQ(MatchHighlightPickupDatabase::GetData(1, 1, 1, 23)->Id, 1);
    EXPECT_EQ(MatchHighlightPickupDatabase::GetData(1, 1, 1, 33)->Id, 2);  // GridNum 0 matches any cell
    EXPECT_EQ(MatchHighlightPickupDatabase::GetData(1, 1, 2, 23)->Id, 4);

    DebugLogCapture log;
    EXPECT_FALSE(MatchHighlightPickupDatabase::GetData(1, 1, 2, 33));
    EXPECT_EQ(log.Text(), "GetData None 1:1:2:33\n");

    engine::World::Clear();
}
