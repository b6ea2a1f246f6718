/*
 * Blends known colours with a white and a green ground and checks that
 * MVCaptureController::WithoutGround gets colour and opacity back from the two pictures.
 */
#include <gtest/gtest.h>

#include "game/devtools/MVCaptureController.h"

using game::MVCaptureController;

// A colour over both grounds comes back as it was, with its opacity; the bare ground becomes nothing.
TEST(MVCaptureTest, TheGroundIsTakenOutOfAPicture) {
    struct Case {
        float red, green, blue, opacity;
    };
    for (const Case& c : {Case{0, 0, 0, 0}, {200, 40, 90, 1}, {250, 10, 120, 0.5f}, {0, 255, 0, 1}}) {
        // Makes a picture of one pixel. For example, a red of 250 at opacity 0.5 becomes 253 over
        // white and 125 over green.
        auto over = [&](float red, float green, float blue) {
            auto part = [&](float color, float ground) {
                return static_cast<std::uint8_t>(color * c.opacity + ground * (1 - c.opacity) + 0.5f);
            };
            return engine::Picture{1, 1, {part(c.red, red), part(c.green, green), part(c.blue, blue), 255}};
        };
        engine::Picture icon = MVCaptureController::WithoutGround(over(255, 255, 255), over(0, 255, 0));
        EXPECT_NEAR(icon.pixels[3], c.opacity * 255, 1);
        if (c.opacity == 0) continue;
        // Blended values are rounded to whole numbers, and at opacity 0.5 such an error counts
        // double in the restored colour.
        EXPECT_NEAR(icon.pixels[0], c.red, 3);
        EXPECT_NEAR(icon.pixels[1], c.green, 3);
        EXPECT_NEAR(icon.pixels[2], c.blue, 3);
    }
}
