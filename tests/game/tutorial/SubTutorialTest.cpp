/*
 * Runs the tutorial view on a real canvas and checks what it shows on each page: the highlighted
 * area, the dialog, the pointer and the dimmed screen. A test first adds controls and their
 * anchors, then calls Start, which runs the tutorial as a routine, and taps through the pages with
 * TurnPage. Checks compare boxes in world coordinates, because the controls and the parts of the
 * view have different parents. The handle of the routine shows whether the tutorial is still
 * waiting for a tap.
 */
#include "game/tutorial/SubTutorialHeavyView.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;

namespace {

// A screen with controls, and a tutorial that highlights one of them on each page.
class SubTutorialTest : public TouchFixture {
protected:
    SubTutorialTest() {
        canvas = engine::SceneObject::NewRect("Canvas", nullptr);
        canvas->AddComponent<engine::Canvas>();
    }

    // The canvas is the parent, so the control shares the screen with the view that Start creates
    // later.
    ObjectPtr AddControl(glm::vec2 position, glm::vec2 size) {
        auto control = engine::SceneObject::NewRect("Control", canvas);
        control->transform.SetSizeDelta(size);
        control->transform.SetAnchoredPosition(position);
        return control;
    }
    // Call this after filling `anchors`, because they are passed on here. The number of pages
    // comes from the texts, which are left empty, and may be higher than the number of anchors.
    // The 30 frames give the first page time to appear.
    void Start(std::size_t pages) {
        view = engine::Instantiate<SubTutorialHeavyView>(SubTutorialHeavyView::PrefabPath, canvas);
        running = view->StartRoutine(
            view->StartTutorial(TutorialID::Squad, std::vector<TutorialTextMaster>(pages), anchors));
        Run(30);
    }
    // A tap on the view itself is enough to go on. The frames afterwards let the next page settle
    // before it is checked.
    void TurnPage() {
        Tap(view->Object());
        Run(30);
    }
    struct Box {
        glm::vec2 min, max;
    };
    // Corners 0 and 2 are diagonally opposite, so they are the minimum and maximum of an object
    // that isn't rotated.
    static Box BoxOf(const ObjectPtr& object) {
        auto corners = object->transform.WorldCorners();
        return {glm::vec2(corners[0]), glm::vec2(corners[2])};
    }
    // The comparisons are strict, so boxes that merely share an edge don't intersect. For example,
    // the ranges 0 to 10 and 10 to 20 fail the test 10 < 10.
    static bool Intersect(const Box& a, const Box& b) {
        return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
    }
    ObjectPtr Part(const char* name) const { return view->Object()->Find(name); }

    ObjectPtr canvas;
    TutorialMaskController::Anchors anchors;
    engine::Ptr<SubTutorialHeavyView> view;
    engine::RoutineHandle running;
};

TEST_F(SubTutorialTest, HighlightsEveryControlWithoutCoveringIt) {
    // The shapes include a tall column (120 by 700) and wide bars (1300 by 60 and 1300 by 240), so
    // the dialog finds its free space beside some controls and above or below others.
    const struct {
        glm::vec2 position, size;
    } controls[] = {
        {.position = {-39, 0}, .size = {672, 680}},    {.position = {-500, -200}, .size = {280, 200}},
        {.position = {500, -250}, .size = {220, 140}}, {.position = {350, 0}, .size = {120, 700}},
        {.position = {0, 330}, .size = {1300, 60}},    {.position = {0, -200}, .size = {1300, 240}},
        {.position = {-540, 200}, .size = {150, 140}},
    };
    for (const auto& [position, size] : controls)
        anchors.push_back(AddControl(position, size)->AddComponent<TutorialAttention>());

    Start(std::size(controls));
    for (const auto& anchor : anchors) {
        const Box control = BoxOf(anchor->Object());
        SCOPED_TRACE(testing::Message() << "control at " << control.min.x << ", " << control.min.y);

        const Box highlight = BoxOf(Part("Lit"));
        // Adds the distances of both corners, so one small limit covers position and size
        // together.
        EXPECT_LT(glm::distance(control.min, highlight.min) + glm::distance(control.max, highlight.max),
                  0.01f);
        EXPECT_FALSE(Intersect(highlight, BoxOf(Part("SpeechWindow"))));

        // Before each tap, including the one on the last page, the routine must still be running.
        // Only after that last tap may it have ended, which the check below the loop confirms.
        EXPECT_TRUE(running.IsRunning());
        TurnPage();
    }
    EXPECT_FALSE(running.IsRunning());
}

TEST_F(SubTutorialTest, HighlightsTheAreaBetweenTwoObjects) {
    // `left` extends further to the left and up, `right` further to the right and down. The
    // highlight must span both, so each object determines two of its edges. The control with the
    // anchor is tiny and lies elsewhere, so highlighting it by mistake would fail.
    auto left = AddControl({-300, 200}, {100, 40});
    auto right = AddControl({100, 100}, {200, 80});
    anchors.push_back(AddControl({0, 0}, {10, 10})->AddComponent<TutorialAttention>());
    anchors[0]->Left = left;
    anchors[0]->Right = right;
    // Setting Finger makes the pointer appear, as the last check in the loop requires.
    anchors[0]->Finger = right;

    Start(2);
    // The second page has no TutorialAttention, so it uses that of the first page.
    for (int page = 0; page < 2; ++page) {
        SCOPED_TRACE(page);
        const Box highlight = BoxOf(Part("Lit"));
        EXPECT_NEAR(highlight.min.x, BoxOf(left).min.x, 0.01);
        EXPECT_NEAR(highlight.max.y, BoxOf(left).max.y, 0.01);
        EXPECT_NEAR(highlight.max.x, BoxOf(right).max.x, 0.01);
        EXPECT_NEAR(highlight.min.y, BoxOf(right).min.y, 0.01);
        EXPECT_TRUE(Part("Pointer")->ActiveSelf());

        TurnPage();
    }
}

TEST_F(SubTutorialTest, FadesTheDialogOnlyOnSomePages) {
    constexpr int pageCount = 10;
    for (int page = 1; page <= pageCount; ++page) {
        // On every second page, the dialog moves in order not to cover the control.
        const glm::vec2 size = page % 2 == 0 ? glm::vec2(672, 680) : glm::vec2(100, 40);
        anchors.push_back(AddControl({-39, 0}, size)->AddComponent<TutorialAttention>());
    }
    // Shows page 1 already, so the loop starts with page 2.
    Start(pageCount);
    std::vector<int> fadedPages;
    for (int page = 2; page <= pageCount; ++page) {
        Tap(view->Object());
        // Two frames after the tap a fade is still in progress, so the alpha is below 1. After the
        // 30 frames below, it would have ended unnoticed.
        Run(2);
        if (Part("SpeechWindow")->Get<engine::CanvasGroup>()->GetAlpha() < 1) fadedPages.push_back(page);
        Run(30);
    }
    // The even pages 2 to 8 change the size of the control but show no fade, while page 7 fades
    // with a small one. Moving the dialog is therefore not what decides about fading.
    EXPECT_EQ(fadedPages, (std::vector{7, 10}));
}

TEST_F(SubTutorialTest, DimsTheWholeScreenWithoutAnchors) {
    // No anchor was added, so there is no earlier one to fall back on either.
    Start(1);

    // A highlight of size zero leaves no bright area on the screen.
    EXPECT_EQ(Part("Lit")->transform.Size(), glm::vec2(0));
    EXPECT_FALSE(Part("LitFrame")->ActiveSelf());
    EXPECT_FALSE(Part("Pointer")->ActiveSelf());
}

}  // namespace
