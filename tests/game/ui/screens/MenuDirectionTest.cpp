#include "game/ui/screens/MenuDirection.h"

#include <map>

#include "engine/core/Register.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/Loading.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;

namespace {

struct Host : engine::Component {
    BOOST_DESCRIBE_CLASS(Host, (engine::Component), (), (), ())
};
REGISTER_COMPONENT(Host)

class MenuDirectionTest : public TouchFixture {
protected:
    MenuDirectionTest() {
        root = engine::SceneObject::NewRect("Screen", nullptr);
        root->AddComponent<engine::Canvas>();
        host = root->AddComponent<Host>();
    }
    ObjectPtr Block(const char* name, glm::vec2 place, const ObjectPtr& parent = nullptr) {
        auto block = engine::SceneObject::NewRect(name, parent ? parent : root);
        block->AddComponent<engine::CanvasGroup>();
        block->transform.SetAnchoredPosition(place);
        return block;
    }
    static float Alpha(const ObjectPtr& object) { return object->Get<engine::CanvasGroup>()->GetAlpha(); }
    static glm::vec2 Place(const ObjectPtr& object) { return object->transform.AnchoredPosition(); }

    // Creates a list with rows of 100 x 40 pixels. Three and a half of them are visible.
    engine::Ptr<engine::ScrollView> List(int rows) {
        auto area = Block("List", {0, 0});
        area->transform.SetSize({100, 140});
        auto list = area->AddComponent<engine::ScrollView>();
        list->Content = engine::SceneObject::NewRect("Content", area);
        list->Content->transform.SetPivot({0, 1});
        list->Content->transform.SetAnchors({0, 1}, {0, 1});
        list->Content->transform.SetSize({100, 40.0f * static_cast<float>(rows)});
        list->Content->transform.SetAnchoredPosition({0, 0});
        for (int i = 0; i < rows; ++i) {
            auto slot = Block("Slot", {0, 0}, list->Content);
            slot->transform.SetPivot({0, 1});
            slot->transform.SetAnchors({0, 1}, {0, 1});
            slot->transform.SetSize({100, 40});
            slot->transform.SetAnchoredPosition({0, -40.0f * static_cast<float>(i)});
            engine::SceneObject::NewRect("Row", slot)->transform.SetAnchoredPosition({0, 0});
        }
        return list;
    }
    static ObjectPtr Row(const engine::Ptr<engine::ScrollView>& list, int slot) {
        return list->Content->Children()[static_cast<std::size_t>(slot)]->Children()[0];
    }

    ObjectPtr root;
    engine::Ptr<Host> host;
};

TEST_F(MenuDirectionTest, BlocksEnterStageByStage) {
    auto upper = Block("Upper", {0, 300}), left = Block("Left", {-400, 0}), right = Block("Right", {400, 0}),
         center = Block("Center", {0, 0});
    auto entrance = host->StartRoutine(
        MenuDirection::EnterScreenByMoving(host, {upper}, {left}, {right}, {center}, nullptr, true));
    EXPECT_EQ(Place(upper), glm::vec2(0, 393.75f));
    EXPECT_EQ(Place(left), glm::vec2(-733.5f, 0));
    EXPECT_EQ(Place(center), glm::vec2(0, 0));
    std::map<std::string, int> began;  // frame of the first movement
    int frame = 0;
    for (; entrance.IsRunning() && frame < 60; ++frame) {
        Run(1);
        for (const auto& block : {upper, left, right, center})
            if (Alpha(block) > 0) began.emplace(block->name, frame);
    }
    EXPECT_EQ(began["Upper"], 2);  // after three frames for the layout
    EXPECT_EQ(began["Left"], began["Right"]);
    EXPECT_EQ(began["Left"] - began["Upper"], 5);  // 0.15 s
    EXPECT_EQ(began["Center"] - began["Left"], 5);
    EXPECT_LT(frame, 22);
    for (const auto& block : {upper, left, right, center}) EXPECT_EQ(Alpha(block), 1);
    EXPECT_EQ(Place(right), glm::vec2(400, 0));

    // After the exit, a block is transparent but back at its original position.
    entrance =
        host->StartRoutine(MenuDirection::EnterScreenByMoving(host, {upper}, {}, {}, {}, nullptr, false));
    RunUntil([&] { return !entrance.IsRunning(); });
    EXPECT_EQ(Alpha(upper), 0);
    EXPECT_EQ(Place(upper), glm::vec2(0, 300));
}

TEST_F(MenuDirectionTest, VisibleRowsFadeInOneAfterAnother) {
    auto list = List(10);
    auto entrance = host->StartRoutine(MenuDirection::EnterRowList(list, true));
    Run(3 + 6);  // 0.2 s after the start
    auto slot = [&](int i) { return Alpha(list->Content->Children()[static_cast<std::size_t>(i)]); };
    EXPECT_EQ(Alpha(list->Object()), 1);
    EXPECT_GT(slot(0), slot(1));
    EXPECT_GT(slot(1), 0);
    EXPECT_EQ(slot(3), 0);
    EXPECT_EQ(slot(4), 1);  // below the viewport, so not animated
    RunUntil([&] { return !entrance.IsRunning(); });
    EXPECT_EQ(slot(3), 1);
}

TEST_F(MenuDirectionTest, RowsCloseTheGapAndComeFromBelow) {
    auto list = List(4);
    auto exit = host->StartRoutine(MenuDirection::ExitRowListItem(list, {1, 2, 3, 4}, {1, 3, 4, 5}, {2}));
    Run(3 + 4);
    EXPECT_LT(Row(list, 1)->transform.LocalScale().x, 0.5f);
    float highest = 0;
    RunUntil([&] {
        highest = std::max(highest, Place(Row(list, 2)).y);
        return !exit.IsRunning();
    });
    EXPECT_EQ(highest, 40);               // the third row moved to the position of the second
    EXPECT_EQ(Place(Row(list, 2)).y, 0);  // reset, since the list is filled again afterwards
    EXPECT_EQ(Row(list, 1)->transform.LocalScale().x, 1);

    auto entrance = host->StartRoutine(MenuDirection::EnterRowListItem(list, {1, 2, 3, 4}, {1, 3, 4, 5}, 0));
    EXPECT_EQ(Place(Row(list, 3)).y, -40 * (25 - 3));
    EXPECT_EQ(Place(Row(list, 1)).y, 0);
    RunUntil([&] { return !entrance.IsRunning(); });
    EXPECT_EQ(Place(Row(list, 3)).y, 0);
}

TEST_F(MenuDirectionTest, AStoppedFadeUnlocksTouches) {
    auto list = List(3);
    auto fade = host->StartRoutine(MenuDirection::GridEnterByFade(list->Content, SoundResourceID::None));
    EXPECT_TRUE(Loading::Instance()->IsLimit());
    fade.Stop();
    EXPECT_FALSE(Loading::Instance()->IsLimit());
}

TEST_F(MenuDirectionTest, RowsAtTheEdgeArentVisible) {
    auto list = List(10);
    list->Content->transform.SetAnchoredPosition({0, 40});
    auto seen = [&](int i) {
        return MenuUtility::CheckRowListItemVisible(list,
                                                    list->Content->Children()[static_cast<std::size_t>(i)]);
    };
    EXPECT_FALSE(seen(0));  // its lower edge touches the viewport's upper edge
    EXPECT_TRUE(seen(1) && seen(4));
    EXPECT_FALSE(seen(5));
    EXPECT_EQ(MenuUtility::GetRowListItemStepVertical(list), 40);

    engine::Transform& row = list->Content->Children()[4]->transform;
    row.SetPivot({0.5f, 0.5f});
    row.SetAnchoredPosition({50, -180});
    EXPECT_TRUE(seen(4));  // half visible; the pivot doesn't matter
}

}  // namespace
