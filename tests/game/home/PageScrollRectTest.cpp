/*
 * Runs a looping strip of pages, each 400 units wide, with simulated touches and checks the
 * current page, its position and the highlighted dot. Each test calls SetUpWith first, because
 * `strip` and `items` are empty until then. Touches are set through the input class, either by
 * Drag or directly, and are followed by Run, which lets frames pass so that the strip can react.
 * The pages stay in `items`, so OffsetOf can measure them after the strip has moved them.
 */
#include "game/home/PageScrollRect.h"

#include "tests/game/ui/TouchFixture.h"

using game::PageScrollRect;

namespace {

class PageScrollRectTest : public TouchFixture {
protected:
    PageScrollRectTest() {
        files["Strip"] = R"({ "name": "Strip", "at": ["center", 0, 0, 400, 100], "TouchArea": {},
            "PageScrollRect": { "Content": "Strip", "IsLoop": true, "AutoPagingTime": 5,
                                "PageIndicatorParent": "Dots", "PageIndicatorPrefab": "Dot" },
            "children": [ { "name": "Dots", "at": "center" } ] })";
        files["Dot"] = R"({ "at": "center", "Toggle": {} })";
    }

    // Both layouts must already be in `files`, which the constructor sees to. Before a second call
    // in the same test, `items` must be cleared.
    void SetUpWith(int pages) {
        auto canvas = engine::SceneObject::NewRect("Canvas", nullptr);
        canvas->AddComponent<engine::Canvas>();
        strip = engine::Instantiate<PageScrollRect>("Strip", canvas);
        strip->Initialize(Pages(pages));
    }
    // Appends to `items` instead of replacing its contents, so pages of an earlier call would be
    // passed on again.
    std::vector<ObjectPtr> Pages(int count) {
        for (int i = 0; i < count; ++i)
            items.push_back(engine::SceneObject::NewRect(std::to_string(i), nullptr));
        return items;
    }
    // Returns how far a page is to the right of the centre of the view, in page widths.
    float OffsetOf(int page) {
        return items[static_cast<std::size_t>(page)]->transform.AnchoredPosition().x / 400;
    }
    // Returns the index of the page that the page indicator highlights, or -1 if it highlights none.
    int IndicatedPage() {
        // The search starts at the parent of the strip and so covers the dots below it. If several
        // toggles were on, the last one would count.
        auto toggles = strip->Object()->Parent()->GetAllInChildren<engine::Toggle>();
        int page = -1;
        for (std::size_t i = 0; i < toggles.size(); ++i)
            if (toggles[i]->IsOn) page = static_cast<int>(i);
        return page;
    }
    // Drags the strip by the next offset in each frame, then lets go.
    void Drag(std::vector<float> offsets) {
        // Each offset adds to the previous position: {-20, -60, -30} ends 110 units left of the
        // middle. Zeros at the end hold the finger still for a frame each, so that it is released
        // without speed.
        glm::vec2 position = Middle(strip->Object());
        engine::Input::TouchDown(0, position);
        Run(1);

        for (float offset : offsets) {
            position.x += offset;
            engine::Input::TouchMove(0, position);
            Run(1);
        }

        engine::Input::TouchUp(0, position);
        Run(1);
    }

    engine::Ptr<PageScrollRect> strip;
    std::vector<ObjectPtr> items;
};

TEST_F(PageScrollRectTest, ScrollsAutomaticallyAndWrapsAround) {
    SetUpWith(5);
    EXPECT_EQ(IndicatedPage(), 0);
    for (int page : {1, 2, 3, 4, 0, 1}) {
        Run(5 * 30 + 15);  // AutoPagingTime, and half a second for the animation
        EXPECT_EQ(strip->GetCurrentIndex(), page);
        EXPECT_EQ(IndicatedPage(), page);
        EXPECT_NEAR(OffsetOf(page), 0, 0.001);
    }
}

TEST_F(PageScrollRectTest, FollowsTheFingerAndSnapsToAPage) {
    // The six drags and their pauses take 125 frames, fewer than the 150 of AutoPagingTime, so no
    // page turns by itself in between.
    SetUpWith(2);

    Drag({-20, -60, -30});
    Run(15);
    EXPECT_EQ(strip->GetCurrentIndex(), 1)
        << "a swipe changes the page even if it is shorter than half a page";

    Drag({-20, -60, 0, 0});
    Run(15);
    EXPECT_EQ(strip->GetCurrentIndex(), 1) << "if the finger has stopped, the strip returns to its page";

    // The finger ends 320 units to the right, which is 80% of a page, but it rests before it is
    // lifted.
    Drag({20, 300, 0, 0});
    Run(15);
    EXPECT_EQ(strip->GetCurrentIndex(), 1) << "even if most of the page has left the view";

    // 440 units are more than a whole page, so the page changes although the finger rests at the
    // end.
    Drag({20, 420, 0, 0});
    Run(15);
    EXPECT_EQ(strip->GetCurrentIndex(), 0);
    EXPECT_NEAR(OffsetOf(0), 0, 0.001);

    Drag({-20, -420, 100, 0, 0});
    Run(15);
    EXPECT_EQ(strip->GetCurrentIndex(), 1) << "a page that has been reached stays when the finger moves back";

    Drag({200, 60, -30});
    Run(15);
    EXPECT_EQ(strip->GetCurrentIndex(), 0) << "a short movement back doesn't reverse a swipe to the right";
}

TEST_F(PageScrollRectTest, StaysWhereAVerticalSwipeLeavesIt) {
    SetUpWith(2);
    const glm::vec2 start = Middle(strip->Object());
    engine::Input::TouchDown(0, start);
    Run(1);
    // The finger moves 4 units sideways in total. That is 0.01 of a page, the offset expected
    // below, so the strip doesn't snap back to 0.
    for (glm::vec2 offset : {glm::vec2(0, 20), glm::vec2(4, 40)}) {
        engine::Input::TouchMove(0, start + offset);
        Run(1);
    }

    engine::Input::TouchUp(0, start + glm::vec2(4, 40));
    Run(15);
    EXPECT_NEAR(OffsetOf(0), 0.01, 0.001);
}

TEST_F(PageScrollRectTest, IgnoresTouchesDuringAnAnimation) {
    SetUpWith(3);
    // From page 0 of three, this call leads to page 1, which comes in from the right: its offset
    // falls to 0.
    strip->PagingPrev();
    Run(3);

    float before = OffsetOf(1);
    engine::Input::TouchDown(0, Middle(strip->Object()));
    Run(1);
    // The finger moves to the right, against the animation. If the strip followed it, the offset
    // of page 1 would rise from one frame to the next.
    for (int i = 1; i <= 12; ++i) {
        engine::Input::TouchMove(0, Middle(strip->Object()) + glm::vec2(20 * i, 0));
        Run(1);
        EXPECT_LE(OffsetOf(1), before + 0.001) << "frame " << i;
        before = OffsetOf(1);
    }
    EXPECT_NEAR(before, 0, 0.001);

    engine::Input::TouchUp(0, Middle(strip->Object()));
    Run(20);
    EXPECT_EQ(strip->GetCurrentIndex(), 1);
}

TEST_F(PageScrollRectTest, FollowsOnlyTheFirstFinger) {
    SetUpWith(3);
    const glm::vec2 middle = Middle(strip->Object());
    engine::Input::TouchDown(0, middle);
    engine::Input::TouchDown(1, middle + glm::vec2(100, 0));
    Run(1);
    for (int i = 1; i <= 5; ++i) {
        engine::Input::TouchMove(0, middle - glm::vec2(20 * i, 0));
        engine::Input::TouchMove(1, middle + glm::vec2(100 + 15 * i, 0));
        Run(1);
        // The first finger moves 20 units, or 0.05 pages, to the left per frame. The tolerance of
        // 0.051 lets the strip be one step ahead of or behind the expected value, but not follow
        // the second finger to the right.
        EXPECT_NEAR(OffsetOf(0), -0.05f * static_cast<float>(i - 1), 0.051) << "frame " << i;
    }

    // Lifting the second finger must not end the drag of the first, which is still down and moves
    // on to 300 units.
    engine::Input::TouchUp(1, middle);
    engine::Input::TouchMove(0, middle - glm::vec2(300, 0));
    Run(5);
    EXPECT_EQ(IndicatedPage(), 0) << "the dots show the current page";

    const float heldOffset = OffsetOf(0);
    EXPECT_LT(heldOffset, -0.15f) << "the strip must stay where the finger holds it";
    Run(5);
    EXPECT_EQ(OffsetOf(0), heldOffset);

    engine::Input::TouchUp(0, middle);
}

TEST_F(PageScrollRectTest, DoesntScrollWithLessThanTwoPages) {
    for (int count : {0, 1}) {
        items.clear();
        SetUpWith(count);
        Drag({-20, -200, -30});
        // 200 frames exceed the 150 of AutoPagingTime, so neither the swipe nor the timer may turn
        // a page.
        Run(200);
        EXPECT_EQ(strip->GetCurrentIndex(), 0) << count << " pages";
    }
    EXPECT_NEAR(OffsetOf(0), 0, 0.001);
}

}  // namespace
