/*
 * Checks that a nested capture takes the lines logged during its life, hiding them from the outer
 * one.
 */
#include "engine/core/Log.h"

#include <gtest/gtest.h>

TEST(Log, CapturesLinesOnlyDuringItsLifetime) {
    engine::LogCapture outer;
    {
        engine::LogCapture inner;
        engine::LogError("inside");
        EXPECT_EQ(inner.Text(), "inside\n");
    }
    engine::LogInfo("outside");
    EXPECT_EQ(outer.Text(), "outside\n");
}
