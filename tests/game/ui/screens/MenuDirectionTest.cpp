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
    ObjectPtr Block(const char* name, glm::vec2 position, const ObjectPtr& parent = nullptr) {
        auto block = engine::SceneObject::NewRect(name, parent ? parent : root);
        block->AddComponent<engine::CanvasGroup>();
        block->transform.SetAnchoredPosition(position);
        return block;
    }
    static float Alpha(const ObjectPtr& object) { return object->Get<engine::CanvasGroup>()->GetAlpha(); }
    static glm::vec2 Position(const ObjectPtr& object) { return object->transform.AnchoredPosition(); }

    // Creates a list whose rows measure 100 x 40 pixels. Three and a half rows are visible.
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
    static ObjectPtr Slot(const engine::Ptr<engine::ScrollView>& list, int index) {
        return list->Content->Children()[static_cast<std::size_t>(index)];
    }
    static ObjectPtr Row(const engine::Ptr<engine::ScrollView>& list, int slot) {
        return Slot(list, slot)->Children()[0];
    }

    ObjectPtr root;
    engine::Ptr<Host> host;
};

TEST_F(MenuDirectionTest, BlocksEnterInStages) {
    auto upper = Block("Upper", {0, 300});
    auto left = Block("Left", {-400, 0});
    auto right = Block("Right", {400, 0});
    auto center = Block("Center", {0, 0});

    // The blocks start outside of their positions, by an eighth of the screen's height or a quarter of its
    // width.
    auto entrance = host->StartRoutine(MenuDirection::EnterScreenByMoving(
        host, {.uppers = {upper}, .lefts = {left}, .rights = {right}, .centers = {center}}));
    EXPECT_EQ(Position(upper), glm::vec2(0, 300 + 750 / 8.0f));
    EXPECT_EQ(Position(left), glm::vec2(-400 - 1334 / 4.0f, 0));
    EXPECT_EQ(Position(center), glm::vec2(0, 0));

    std::map<std::string, int> startFrames;  // frame when each part of the screen starts to fade in
    int frame = 0;
    for (; entrance.IsRunning() && frame < 60; ++frame) {
        Run(1);
        for (const auto& block : {upper, left, right, center})
            if (Alpha(block) > 0) startFrames.emplace(block->name, frame);
    }
    EXPECT_EQ(startFrames["Upper"], 2);  // starts in the third frame, when the layout has settled
    EXPECT_EQ(startFrames["Left"], startFrames["Right"]);
    EXPECT_EQ(startFrames["Left"] - startFrames["Upper"], 5);  // 0.15 s, rounded up to whole frames
    EXPECT_EQ(startFrames["Center"] - startFrames["Left"], 5);
    EXPECT_LT(frame, 22);

    for (const auto& block : {upper, left, right, center}) EXPECT_EQ(Alpha(block), 1);
    EXPECT_EQ(Position(right), glm::vec2(400, 0));

    // After the exit animation, each part of the screen is transparent and back at its original position.
    entrance = host->StartRoutine(MenuDirection::EnterScreenByMoving(host, {.uppers = {upper}}, false));
    RunUntil([&] { return !entrance.IsRunning(); });
    EXPECT_EQ(Alpha(upper), 0);
    EXPECT_EQ(Position(upper), glm::vec2(0, 300));
}

TEST_F(MenuDirectionTest, VisibleRowsFadeInOneAfterAnother) {
    auto list = List(10);
    auto entrance = host->StartRoutine(MenuDirection::EnterRowList(list, true));
    Run(3 + 6);  // 3 frames until the layout has settled, then 0.2 s of the animation
    auto slotAlpha = [&](int index) { return Alpha(Slot(list, index)); };
    EXPECT_EQ(Alpha(list->Object()), 1);
    EXPECT_GT(slotAlpha(0), slotAlpha(1));
    EXPECT_GT(slotAlpha(1), 0);
    EXPECT_EQ(slotAlpha(3), 0);
    EXPECT_EQ(slotAlpha(4), 1);  // this row is below the viewport, so it isn't animated

    RunUntil([&] { return !entrance.IsRunning(); });
    EXPECT_EQ(slotAlpha(3), 1);
}

TEST_F(MenuDirectionTest, RowsCloseTheGapOfADeletedRow) {
    auto list = List(4);
    const std::vector<int> before = {1, 2, 3, 4};  // row IDs
    const std::vector<int> after = {1, 3, 4, 5};
    auto exit = host->StartRoutine(MenuDirection::ExitRowListItem(list, before, after, {2}));
    Run(3 + 4);
    EXPECT_LT(Row(list, 1)->transform.LocalScale().x, 0.5f);

    float highest = 0;
    RunUntil([&] {
        highest = std::max(highest, Position(Row(list, 2)).y);
        return !exit.IsRunning();
    });
    EXPECT_EQ(highest, 40);                  // the third row has moved up by the height of a row
    EXPECT_EQ(Position(Row(list, 2)).y, 0);  // the row is moved back before the list is refilled
    EXPECT_EQ(Row(list, 1)->transform.LocalScale().x, 1);

    auto entrance = host->StartRoutine(MenuDirection::EnterRowListItem(list, before, after, 0));
    EXPECT_EQ(Position(Row(list, 3)).y, -40 * (25 - 3));
    EXPECT_EQ(Position(Row(list, 1)).y, 0);

    RunUntil([&] { return !entrance.IsRunning(); });
    EXPECT_EQ(Position(Row(list, 3)).y, 0);
}

TEST_F(MenuDirectionTest, AStoppedFadeUnlocksTouches) {
    auto list = List(3);
    auto fade = host->StartRoutine(MenuDirection::GridEnterByFade(list->Content, SoundResourceID::None));
    EXPECT_TRUE(Loading::Instance()->IsLimit());

    fade.Stop();
    EXPECT_FALSE(Loading::Instance()->IsLimit());
}

TEST_F(MenuDirectionTest, RowsOutsideTheViewportArentVisible) {
    auto list = List(10);
    list->Content->transform.SetAnchoredPosition({0, 40});
    auto isVisible = [&](int index) { return MenuUtility::CheckRowListItemVisible(list, Slot(list, index)); };
    EXPECT_FALSE(isVisible(0));  // the row's lower edge touches the viewport's upper edge
    EXPECT_TRUE(isVisible(1) && isVisible(4));
    EXPECT_FALSE(isVisible(5));
    EXPECT_EQ(MenuUtility::GetRowListItemStepVertical(list), 40);

    engine::Transform& row = Slot(list, 4)->transform;
    row.SetPivot({0.5f, 0.5f});
    row.SetAnchoredPosition({50, -180});
    EXPECT_TRUE(isVisible(4));  // half of the row is visible, wherever its pivot is
}

}  // namespace
