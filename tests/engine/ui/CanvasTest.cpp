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

using namespace engine;

namespace {

struct TestGraphic : Graphic {
    BOOST_DESCRIBE_CLASS(TestGraphic, (Graphic), (), (), ())
};
REGISTER_COMPONENT(TestGraphic)

class CanvasTest : public testing::Test {
protected:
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
    static std::string HitsAt(glm::vec2 point) {
        std::vector<Ptr<SceneObject>> hits;
        Canvas::AddElementsAt(point, hits);
        std::string names;
        for (const auto& hit : hits) names += hit->name + " ";
        return names;
    }
    int initialCount = RefCounted::CountInMemory();
};

TEST_F(CanvasTest, ScalesTheReferenceResolutionToTheScreen) {
    Ptr<Canvas> canvas = NewCanvas("canvas");
    struct Case {
        glm::vec2 screen;
        Canvas::ScaleMode fit;
        float match;
        glm::vec2 size;
    };
    const Case cases[] = {
        {{1334, 750}, Canvas::ScaleMode::Expand, 0, {1334, 750}},
        {{2668, 1500}, Canvas::ScaleMode::Match, 0, {1334, 750}},
        // In the mode Match, the canvas has the reference width if `match` is 0, and the reference height if
        // `match` is 1.
        {{1334, 1000}, Canvas::ScaleMode::Match, 0, {1334, 1000}},
        {{1334, 1000}, Canvas::ScaleMode::Match, 1, {1000.5f, 750}},
        {{1334, 1000}, Canvas::ScaleMode::Expand, 0, {1334, 1000}},
        {{2000, 750}, Canvas::ScaleMode::Expand, 0, {2000, 750}},
        {{2000, 750}, Canvas::ScaleMode::Shrink, 0, {1334, 500.25f}},
    };
    for (const Case& c : cases) {
        Screen::SetSize(c.screen);
        canvas->SetFit(c.fit, c.match);
        EXPECT_NEAR(canvas->transform().Size().x, c.size.x, 0.01f) << c.screen.x << " x " << c.screen.y;
        EXPECT_NEAR(canvas->transform().Size().y, c.size.y, 0.01f) << c.screen.x << " x " << c.screen.y;
    }
}

TEST_F(CanvasTest, PlacesElementsInFrontOfTheCamera) {
    Ptr<Camera> camera = SceneObject::New("camera")->AddComponent<Camera>();
    Ptr<Canvas> canvas = NewCanvas("canvas");
    Ptr<TestGraphic> graphic = NewGraphic("graphic", canvas->Object(), {300, -100}, {50, 50});
    canvas->SetMode(Canvas::Kind::Camera);
    canvas->SetCamera(camera);
    Screen::SetSize({667, 375});
    for (bool orthographic : {true, false}) {
        camera->Orthographic = orthographic;
        camera->OrthographicSize = 375.0f / 2;  // one world unit per screen pixel
        camera->transform().SetPosition({5, 6, 7});
        camera->transform().SetEulerAngles({10, 40, 0});
        StepFrame(0);
        glm::vec3 screenPoint = camera->WorldToScreen(graphic->transform().Position());
        EXPECT_NEAR(screenPoint.x, 667 / 2.0f + 150, 0.01f);
        EXPECT_NEAR(screenPoint.y, 375 / 2.0f - 50, 0.01f);
        EXPECT_NEAR(screenPoint.z, 100, 0.01f);
        auto local = Canvas::ScreenToRect(graphic->Object(), {screenPoint.x + 5, screenPoint.y});
        ASSERT_TRUE(local);
        EXPECT_NEAR(local->x, 10, 0.01f);
        EXPECT_NEAR(local->y, 0, 0.01f);
    }
    camera->Orthographic = true;
    StepFrame(0);
    unsigned version = graphic->transform().Version();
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
    glm::vec2 middle(667, 375);
    auto add = [&](const char* name, const Ptr<Camera>& camera, int order) {
        Ptr<Canvas> canvas = NewCanvas(name);
        NewGraphic(name, canvas->Object(), {0, 0}, {50, 50});
        if (camera) {
            canvas->SetMode(Canvas::Kind::Camera);
            canvas->SetCamera(camera);
        }
        canvas->SetSortingOrder(order);
        return canvas;
    };
    add("over", nullptr, 0);
    Ptr<Canvas> first = add("first", near, 0);
    Ptr<Canvas> second = add("second", near, 0);
    add("behind", far, 500);
    EXPECT_EQ(HitsAt(middle), "over second first behind ");
    first->SetSortingOrder(1);
    EXPECT_EQ(HitsAt(middle), "over first second behind ");
    first->SetSortingOrder(0);
    EXPECT_EQ(HitsAt(middle), "over second first behind ");

    // Later elements of a canvas are drawn in front of earlier ones. A nested canvas can override this order.
    Ptr<Canvas> inner = SceneObject::NewRect("inner", second->Object())->AddComponent<Canvas>();
    NewGraphic("card", inner->Object(), {0, 0}, {50, 50});
    NewGraphic("last", second->Object(), {0, 0}, {50, 50});
    EXPECT_EQ(HitsAt(middle), "over last card second first behind ");
    inner->SetOwnOrder(true);
    inner->SetSortingOrder(3);
    EXPECT_EQ(HitsAt(middle), "over card last second first behind ");
    second->Object()->SetActive(false);
    EXPECT_EQ(HitsAt(middle), "over first behind ");
}

TEST_F(CanvasTest, GroupsAndMasksRestrictTouches) {
    Ptr<Canvas> canvas = NewCanvas("canvas");
    Ptr<TestGraphic> back = NewGraphic("back", canvas->Object(), {0, 0}, {400, 400});
    Ptr<TestGraphic> window = NewGraphic("window", canvas->Object(), {0, 0}, {100, 100});
    Ptr<TestGraphic> row = NewGraphic("row", window->Object(), {0, 0}, {300, 300});
    glm::vec2 inside(700, 400), outside(667 + 120, 375);
    EXPECT_EQ(HitsAt(outside), "row back ");
    Ptr<Mask> mask = window->Object()->AddComponent<Mask>();
    EXPECT_EQ(HitsAt(inside), "row window back ");
    EXPECT_EQ(HitsAt(outside), "back ");
    mask->SetEnabled(false);
    EXPECT_EQ(HitsAt(outside), "row back ");

    Ptr<CanvasGroup> group = window->Object()->AddComponent<CanvasGroup>();
    group->SetBlocksTouches(false);
    EXPECT_EQ(HitsAt(inside), "back ");
    Ptr<CanvasGroup> inner = row->Object()->AddComponent<CanvasGroup>();
    EXPECT_EQ(HitsAt(inside), "back ");
    inner->SetIgnoresParents(true);
    EXPECT_EQ(HitsAt(inside), "row back ");
    row->SetTouchable(false);
    EXPECT_EQ(HitsAt(inside), "back ");
}

TEST_F(CanvasTest, NestedGroupsCombineOpacityAndInteractivity) {
    Ptr<Canvas> canvas = NewCanvas("canvas");
    Ptr<CanvasGroup> outer = canvas->Object()->AddComponent<CanvasGroup>();
    Ptr<SceneObject> panel = SceneObject::NewRect("panel", canvas->Object());
    Ptr<CanvasGroup> inner = panel->AddComponent<CanvasGroup>();
    Ptr<SceneObject> button = SceneObject::NewRect("button", panel);
    outer->SetAlpha(0.5f);
    inner->SetAlpha(0.5f);
    outer->SetInteractable(false);
    EXPECT_FLOAT_EQ(CanvasGroup::OpacityOf(button), 0.25f);
    EXPECT_FALSE(CanvasGroup::IsInteractable(button));
    inner->SetIgnoresParents(true);
    EXPECT_FLOAT_EQ(CanvasGroup::OpacityOf(button), 0.5f);
    EXPECT_TRUE(CanvasGroup::IsInteractable(button));
}

TEST_F(CanvasTest, FadingTheTintKeepsTheColor) {
    Ptr<TestGraphic> graphic = NewGraphic("graphic", NewCanvas("canvas")->Object(), {0, 0}, {10, 10});
    graphic->SetColor(Color(1, 0, 0));
    graphic->CrossFade(Color(0, 0, 0), 0.2f);
    StepFrame(0.1);
    EXPECT_NEAR(graphic->GetTint().g, 0.5f, 1e-5f);
    StepFrame(0.15);
    EXPECT_EQ(graphic->GetTint(), Color(0, 0, 0));
    EXPECT_EQ(graphic->GetColor(), Color(1, 0, 0));
    graphic->CrossFade(Color(), 1);
    graphic->Object()->SetActive(false);  // deactivating the object ends the fade immediately
    EXPECT_EQ(graphic->GetTint(), Color());
}

}  // namespace
