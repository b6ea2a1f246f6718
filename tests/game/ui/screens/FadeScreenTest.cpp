/*
 * Starts fades on the built-in fade screen, runs a fixed number of frames and checks the panel,
 * the sorting order and the callbacks. The fixture counts the calls of one shared callback; thirty
 * frames last one second.
 */
#include "game/ui/screens/FadeScreen.h"

#include "tests/game/core/GameFixture.h"

using namespace game;

namespace {

class FadeScreenTest : public GameFixture {
protected:
    // This member must stay first, because the initializers of panel and canvas use it.
    engine::Ptr<FadeScreen> fade = engine::Instantiate<FadeScreen>("UI/Fade/FadeScreen");
    engine::Ptr<engine::Graphic> panel = fade->Object()->Find("Panel")->Get<engine::Graphic>();
    engine::Ptr<engine::Canvas> canvas = fade->Get<engine::Canvas>();
    int callCount = 0;
    engine::Action<> callback = [this] { ++callCount; };
};

TEST_F(FadeScreenTest, FadesOutAndIn) {
    EXPECT_FALSE(panel->IsEnabled());

    fade->FadeOut(0.5f, callback, false, true);  // takes 15 frames
    EXPECT_EQ(canvas->GetSortingOrder(), -1);

    Run(8);
    EXPECT_NEAR(panel->GetColor().a, 0.53f, 0.01f);  // 8 / 15

    Run(7);
    EXPECT_EQ(panel->GetColor(), engine::Color(0, 0, 0, 1));
    // The callback follows one frame after the panel has become opaque.
    EXPECT_EQ(callCount, 0);

    Run(1);
    EXPECT_EQ(callCount, 1);

    fade->FadeIn(0.5f, callback);
    EXPECT_EQ(canvas->GetSortingOrder(), 1);
    EXPECT_EQ(panel->GetColor().a, 1);

    Run(17);
    EXPECT_EQ(callCount, 2);
    EXPECT_FALSE(panel->IsEnabled());
}

TEST_F(FadeScreenTest, TheBusyIconDoesNotReappearWhileTheScreenIsRevealed) {
    const auto icon = Loading::Instance()->IconGroup;
    {
        LoadingScope loading;
        fade->FadeOut(0.25f, nullptr, false, true);
        Run(30);
        EXPECT_EQ(icon->GetAlpha(), 1);
    }
    // The loading scope has ended while the screen was covered, so the icon must not show up
    // again.
    fade->FadeIn(0.25f, nullptr);
    Run(1);
    EXPECT_EQ(icon->GetAlpha(), 0);
}

TEST_F(FadeScreenTest, EveryFadeUsesItsOwnColour) {
    for (int round = 0; round < 2; ++round) {
        fade->FadeOut(0.2f, callback, true);
        EXPECT_EQ(panel->GetColor(), engine::Color(1, 1, 1, 0));

        Run(10);
        EXPECT_EQ(panel->GetColor(), engine::Color(1, 1, 1, 1));

        // A duration of zero takes effect within the call, including the callback; no frame runs
        // before the checks.
        fade->FadeIn(0, callback, true);
        EXPECT_EQ(panel->GetColor().a, 0);
    }
    EXPECT_EQ(callCount, 4);  // two fades in each round
}

TEST_F(FadeScreenTest, TheCallbackCanStartTheNextFade) {
    // The inner fade starts inside the outer fade's callback and must not be cancelled when the
    // outer one finishes. Only the inner one increments callCount.
    fade->FadeOut(0, [this] { fade->FadeIn(0.1f, callback); });
    Run(10);
    EXPECT_EQ(callCount, 1);
}

TEST_F(FadeScreenTest, TheIrisShowsTheLoadingIndicatorWhileClosed) {
    fade->FadeOutOfWhisper(0.5f, callback);
    Run(40);
    EXPECT_EQ(callCount, 1);
    EXPECT_TRUE(panel->IsEnabled());
    EXPECT_TRUE(Loading::Instance()->IsLoading());

    fade->FadeInOfWhisper(0.5f, callback);
    Run(40);
    EXPECT_EQ(callCount, 2);
    EXPECT_FALSE(Loading::Instance()->IsLoading());
    EXPECT_FALSE(fade->Object()->Find("Iris")->ActiveSelf());
}

}  // namespace
