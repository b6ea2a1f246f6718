/*
 * Checks how canvases size themselves to the screen, place elements in front of a camera, order
 * hits, and pass opacity, touch blocking and interactivity down to nested elements. The tests
 * build small scenes through NewCanvas and NewGraphic, change one setting at a time and read back
 * sizes, positions or the names that HitsAt collects. Screen size and world are shared by the
 * tests, so TearDown resets both and then compares the number of living objects with the one
 * before the test.
 */
#include "engine/ui/Canvas.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/draw/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Selectable.h"

using namespace engine;

namespace {

// Adds nothing to Graphic, so whatever the tests observe on it is the behavior of the base class.
struct TestGraphic : Graphic {
    BOOST_DESCRIBE_CLASS(TestGraphic, (Graphic), (), (), ())
};
REGISTER_COMPONENT(TestGraphic)

class CanvasTest : public testing::Test {
protected:
    // Runs after the test body has returned, when its local pointers are gone. The world must be
    // cleared before counting, or objects still in the scene would be reported as leaks.
    void TearDown() override {
        World::Clear();
        Screen::SetSize({1334, 750});
        EXPECT_EQ(RefCounted::CountInMemory(), initialCount) << "objects or components leaked";
    }
    static Ptr<Canvas> NewCanvas(const char* name) { return SceneObject::New(name)->AddComponent<Canvas>(); }
    static Ptr<TestGraphic> NewGraphic(const char* name, const Ptr<SceneObject>& parent, glm::vec2 at,
                                       glm::vec2 size) {
        Ptr<SceneObject> object = SceneObject::NewRect(name, parent);
        object->transform.SetAnchoredPosition(at);
        object->transform.SetSizeDelta(size);
        return object->AddComponent<TestGraphic>();
    }
    // Returns the names of the elements at a position on the screen, from front to back.
    static std::string HitsAt(glm::vec2 point) {
        // Starts empty because AddElementsAt adds to the list it is given. A space follows each
        // name, so the expected strings end with one too.
        std::vector<Ptr<SceneObject>> hits;
        Canvas::AddElementsAt(point, hits);
        std::string names;
        for (const auto& hit : hits) names += hit->name + " ";
        return names;
    }

    // Initialized when the fixture is constructed, which GoogleTest does anew for each test, so
    // the count is taken before the test creates anything.
    int initialCount = RefCounted::CountInMemory();
};

TEST_F(CanvasTest, ScalesTheReferenceResolutionToTheScreen) {
    Ptr<Canvas> canvas = NewCanvas("canvas");
    using enum Canvas::ScaleMode;
    struct Case {
        glm::vec2 screen;
        Canvas::ScaleMode fit;
        float match = 0;
        glm::vec2 canvasSize;
    };
    // The reference size is 1334 x 750. At 1334 x 1000 the width asks for scale 1 and the height
    // for 1000 / 750 = 1.333; matching the height gives a width of 1334 / 1.333 = 1000.5. Expand
    // takes the smaller scale, so neither side falls below the reference. Shrink takes the larger
    // one: 2000 / 1334 = 1.499, and 750 / 1.499 = 500.25.
    const Case cases[] = {
        {.screen = {1334, 750}, .fit = Expand, .canvasSize = {1334, 750}},
        {.screen = {2668, 1500}, .fit = Match, .canvasSize = {1334, 750}},
        {.screen = {1334, 1000}, .fit = Match, .match = 0, .canvasSize = {1334, 1000}},    // reference width
        {.screen = {1334, 1000}, .fit = Match, .match = 1, .canvasSize = {1000.5f, 750}},  // reference height
        {.screen = {1334, 1000}, .fit = Expand, .canvasSize = {1334, 1000}},
        {.screen = {2000, 750}, .fit = Expand, .canvasSize = {2000, 750}},
        {.screen = {2000, 750}, .fit = Shrink, .canvasSize = {1334, 500.25f}},
    };
    for (const auto& [screen, fit, match, canvasSize] : cases) {
        SCOPED_TRACE(testing::Message() << screen.x << " x " << screen.y << ", mode " << int(fit));
        Screen::SetSize(screen);
        canvas->SetFit(fit, match);
        // No frame is stepped between SetFit and this check, so the size has to be current as soon
        // as it is read.
        EXPECT_NEAR(canvas->transform().Size().x, canvasSize.x, 0.01f);
        EXPECT_NEAR(canvas->transform().Size().y, canvasSize.y, 0.01f);
    }
}

TEST_F(CanvasTest, PlacesElementsInFrontOfTheCamera) {
    Ptr<Camera> camera = SceneObject::New("camera")->AddComponent<Camera>();
    Ptr<Canvas> canvas = NewCanvas("canvas");
    Ptr<TestGraphic> graphic = NewGraphic("graphic", canvas->Object(), {300, -100}, {50, 50});
    canvas->SetMode(Canvas::Kind::Camera);
    canvas->SetCamera(camera);
    Screen::SetSize({667, 375});  // half the reference size

    for (bool isOrthographic : {true, false}) {
        SCOPED_TRACE(isOrthographic ? "orthographic" : "perspective");
        camera->Orthographic = isOrthographic;
        camera->OrthographicSize = 375.0f / 2;  // one world unit per screen pixel
        // With the camera moved and turned, the element only lands correctly if the canvas follows
        // both its position and its rotation.
        camera->transform().SetPosition({5, 6, 7});
        camera->transform().SetEulerAngles({10, 40, 0});
        StepFrame(0);

        const glm::vec3 screenPoint = camera->WorldToScreen(graphic->transform().Position());
        // The scale is 0.5, so the offset of 300, -100 from the middle becomes 150, -50 screen
        // pixels: 333.5 + 150 = 483.5 and 187.5 - 50 = 137.5.
        EXPECT_NEAR(screenPoint.x, 667 / 2.0f + 150, 0.01f);
        EXPECT_NEAR(screenPoint.y, 375 / 2.0f - 50, 0.01f);
        EXPECT_NEAR(screenPoint.z, 100, 0.01f);

        // Five screen pixels to the right of the element's middle are ten reference pixels.
        auto local = Canvas::ScreenToRect(graphic->Object(), {screenPoint.x + 5, screenPoint.y});
        ASSERT_TRUE(local);
        EXPECT_NEAR(local->x, 10, 0.01f);
        EXPECT_NEAR(local->y, 0, 0.01f);
    }

    // The loop ended in perspective mode. One frame applies the switch before the version is read,
    // so that a change in the next frame could only come from needless work.
    camera->Orthographic = true;
    StepFrame(0);
    const unsigned version = graphic->transform().Version();
    StepFrame(0);
    EXPECT_EQ(graphic->transform().Version(), version)
        << "the element was placed again although nothing has changed";
    EXPECT_NEAR(canvas->transform().LocalScale().x, 0.5f, 1e-4f);  // screen pixels per reference pixel
}

TEST_F(CanvasTest, HitsTheFrontmostFirst) {
    Ptr<Camera> near = SceneObject::New("near")->AddComponent<Camera>();
    Ptr<Camera> far = SceneObject::New("far")->AddComponent<Camera>();
    near->Depth = 10;
    far->Depth = -10;
    // Without a camera the canvas keeps its initial mode, which is expected to be in front of
    // those drawn by cameras. Canvas and graphic share the name, so a hit tells which canvas it
    // belongs to.
    auto addCanvas = [](const char* name, const Ptr<Camera>& camera, int order) {
        Ptr<Canvas> canvas = NewCanvas(name);
        NewGraphic(name, canvas->Object(), {0, 0}, {50, 50});
        if (camera) {
            canvas->SetMode(Canvas::Kind::Camera);
            canvas->SetCamera(camera);
        }
        canvas->SetSortingOrder(order);
        return canvas;
    };
    addCanvas("overlay", nullptr, 0);
    Ptr<Canvas> first = addCanvas("first", near, 0);
    Ptr<Canvas> second = addCanvas("second", near, 0);
    // The high sorting order doesn't help here: the depth of the camera, -10 against 10, counts
    // first.
    addCanvas("behind", far, 500);

    const glm::vec2 middle(667, 375);
    EXPECT_EQ(HitsAt(middle), "overlay second first behind ");
    first->SetSortingOrder(1);
    EXPECT_EQ(HitsAt(middle), "overlay first second behind ");
    // Back at equal orders, the canvas created later is in front again, so the earlier change
    // leaves no trace.
    first->SetSortingOrder(0);
    EXPECT_EQ(HitsAt(middle), "overlay second first behind ");

    // Later elements of a canvas are drawn in front of earlier ones. A nested canvas can override this order.
    Ptr<Canvas> inner = SceneObject::NewRect("inner", second->Object())->AddComponent<Canvas>();
    NewGraphic("card", inner->Object(), {0, 0}, {50, 50});
    NewGraphic("last", second->Object(), {0, 0}, {50, 50});
    EXPECT_EQ(HitsAt(middle), "overlay last card second first behind ");
    // Until now "card" took its place from the hierarchy, behind the later sibling "last". With
    // its own order, 3 beats the 0 of "second", but the nested canvas still stays behind the
    // overlay.
    inner->SetOwnOrder(true);
    inner->SetSortingOrder(3);
    EXPECT_EQ(HitsAt(middle), "overlay card last second first behind ");

    second->Object()->SetActive(false);
    EXPECT_EQ(HitsAt(middle), "overlay first behind ");
}

TEST_F(CanvasTest, GroupsAndMasksRestrictTouches) {
    Ptr<Canvas> canvas = NewCanvas("canvas");
    Ptr<TestGraphic> back = NewGraphic("back", canvas->Object(), {0, 0}, {400, 400});
    Ptr<TestGraphic> window = NewGraphic("window", canvas->Object(), {0, 0}, {100, 100});
    Ptr<TestGraphic> row = NewGraphic("row", window->Object(), {0, 0}, {300, 300});
    // The middle is (667, 375). The first point is 33 and 25 pixels away from it, within the
    // window's half size of 50. The second is 120 away, outside the window but still on "row",
    // which reaches 150.
    const glm::vec2 insideWindow(700, 400), outsideWindow(667 + 120, 375);
    EXPECT_EQ(HitsAt(outsideWindow), "row back ");

    Ptr<Mask> mask = window->Object()->AddComponent<Mask>();
    EXPECT_EQ(HitsAt(insideWindow), "row window back ");
    EXPECT_EQ(HitsAt(outsideWindow), "back ");

    mask->SetEnabled(false);
    EXPECT_EQ(HitsAt(outsideWindow), "row back ");

    Ptr<CanvasGroup> group = window->Object()->AddComponent<CanvasGroup>();
    group->SetBlocksTouches(false);
    EXPECT_EQ(HitsAt(insideWindow), "back ");

    Ptr<CanvasGroup> inner = row->Object()->AddComponent<CanvasGroup>();
    // The new group blocks touches by default, but that can't undo the parent's setting: a touch
    // is blocked only if both groups allow it.
    EXPECT_EQ(HitsAt(insideWindow), "back ");
    group->SetBlocksTouches(true);
    inner->SetBlocksTouches(false);
    EXPECT_EQ(HitsAt(insideWindow), "window back ");

    group->SetBlocksTouches(false);
    inner->SetBlocksTouches(true);
    // Cuts "row" off from the outer group, so it is hit again while "window" itself remains
    // transparent to touches.
    inner->SetIgnoresParents(true);
    EXPECT_EQ(HitsAt(insideWindow), "row back ");

    row->SetTouchable(false);
    EXPECT_EQ(HitsAt(insideWindow), "back ");
}

TEST_F(CanvasTest, NestedGroupsCombineOpacityAndInteractivity) {
    Ptr<Canvas> canvas = NewCanvas("canvas");
    Ptr<CanvasGroup> outer = canvas->Object()->AddComponent<CanvasGroup>();
    Ptr<SceneObject> panel = SceneObject::NewRect("panel", canvas->Object());
    Ptr<CanvasGroup> inner = panel->AddComponent<CanvasGroup>();
    Ptr<Selectable> button = SceneObject::NewRect("button", panel)->AddComponent<Selectable>();

    outer->SetAlpha(0.5f);
    inner->SetAlpha(0.5f);
    inner->SetInteractable(false);
    // Opacities multiply along the parents: 0.5 * 0.5 = 0.25.
    EXPECT_FLOAT_EQ(CanvasGroup::OpacityOf(button->Object()), 0.25f);
    EXPECT_FALSE(button->IsInteractable());

    inner->SetInteractable(true);
    outer->SetInteractable(false);
    EXPECT_FALSE(button->IsInteractable());

    // Now only the inner group counts: its own opacity of 0.5, and its interactivity although the
    // outer group is still switched off.
    inner->SetIgnoresParents(true);
    EXPECT_FLOAT_EQ(CanvasGroup::OpacityOf(button->Object()), 0.5f);
    EXPECT_TRUE(button->IsInteractable());
}

TEST_F(CanvasTest, FadingTheTintKeepsTheColor) {
    Ptr<TestGraphic> graphic = NewGraphic("graphic", NewCanvas("canvas")->Object(), {0, 0}, {10, 10});
    graphic->SetColor(Color(1, 0, 0));

    graphic->CrossFade(Color(0, 0, 0), 0.2f);
    // Half of the 0.2 seconds, so green has gone from 1 to 0.5. The graphic's own color has no
    // green, which shows that the tint is separate from it.
    StepFrame(0.1);
    EXPECT_NEAR(graphic->GetTint().g, 0.5f, 1e-5f);
    // The total of 0.25 seconds exceeds the duration. The tint must stop exactly at its target,
    // not overshoot.
    StepFrame(0.15);
    EXPECT_EQ(graphic->GetTint(), Color(0, 0, 0));
    EXPECT_EQ(graphic->GetColor(), Color(1, 0, 0));

    graphic->CrossFade(Color(), 1);
    graphic->Object()->SetActive(false);  // deactivating the object ends the fade immediately
    EXPECT_EQ(graphic->GetTint(), Color());
}

}  // namespace
