/*
 * Checks that a touch plays the ring effect once at the touched position, even while the game time
 * stands still.
 */
#include "engine/core/Time.h"
#include "game/ui/screens/TouchEffectController.h"
#include "tests/game/ui/TouchFixture.h"

namespace {

class TouchEffectTest : public TouchFixture {
protected:
    // The time scale is global, so it's restored here for the tests that run afterwards, even if a
    // check fails.
    ~TouchEffectTest() { engine::Time::SetScale(1); }

    engine::Ptr<game::TouchEffectController> controller = game::TouchEffectController::Instance();
    engine::Ptr<engine::ParticleEffect> ring =
        controller->Object()->Find("Ring")->Get<engine::ParticleEffect>();
};

// The effect also works while the game time is paused.
TEST_F(TouchEffectTest, PlaysOnceForEachTouch) {
    for (float scale : {1.0f, 0.0f}) {
        SCOPED_TRACE(scale);
        engine::Time::SetScale(scale);

        engine::Input::TouchDown(0, {1000, 600});
        Run(3);
        EXPECT_TRUE(ring->IsAlive());
        constexpr int middleOfTheScreen = 667;
        // Positions are relative to the middle of the screen, so a touch at 1000 gives 1000 - 667
        // = 333.
        EXPECT_NEAR(controller->Object()->Find("Touch")->transform.AnchoredPosition().x,
                    1000 - middleOfTheScreen, 1);

        Run(20);
        EXPECT_FALSE(ring->IsAlive());  // the effect has ended even though the finger is still down

        engine::Input::TouchUp(0, {1000, 600});
        Run(2);
    }
    engine::Input::TouchDown(0, {100, 100});
    Run(2);
    EXPECT_TRUE(ring->IsAlive());
}

}  // namespace
