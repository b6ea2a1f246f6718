/*
 * Checks that the ratio behind the mission progress bar stops at 1 and is 1 when the required
 * count is zero.
 */
#include "game/home/missions/MissionItemData.h"

#include <gtest/gtest.h>

using game::MissionItemData;

TEST(MissionItemData, TheProgressBarIsFullAtTheRequiredCount) {
    const auto ratio = [](int progress, int required) {
        return MissionItemData{.MissionProgress = progress, .MaxMissionProgress = required}.ProgressRatio();
    };
    EXPECT_FLOAT_EQ(ratio(3, 4), 0.75f);
    EXPECT_EQ(ratio(5, 4), 1);
    EXPECT_EQ(ratio(0, 0), 1);
}
