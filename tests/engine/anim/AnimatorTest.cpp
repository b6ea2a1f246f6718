#include "engine/anim/Animator.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/World.h"

using namespace engine;

namespace {

// Two hands and a root. Each motion is told by where these are at its start and at its end.
struct AnimatorTest : testing::Test {
    int before = Referenced::Count();
    std::shared_ptr<Rig> rig = std::make_shared<Rig>();
    std::shared_ptr<Model> model = std::make_shared<Model>();
    Ptr<SceneObject> man = SceneObject::New("man"), left, right;
    Ptr<Animator> animator = man->AddComponent<Animator>();
    std::string told;

    void SetUp() override {
        auto root = SceneObject::New("root", man);
        left = SceneObject::New("hand_l", root);
        right = SceneObject::New("hand_r", root);
        rig->turned = {"root"};
        rig->moved = {"root", "hand_l", "hand_r"};
        rig->FindOpposites();
        auto table = std::make_shared<MotionTable>();
        table->model = model;
        table->root = "root";
        table->fade = 0.2f;
        animator->Motions = table;
        animator->HasRootMotion = true;
        animator->OnEvent.Add(
            [this](std::string name, std::string text) { told += name + ":" + text + " "; });
    }
    void TearDown() override {
        man = left = right = nullptr, animator = nullptr;
        World::Clear();
        EXPECT_EQ(Referenced::Count(), before);
    }

    Motion& Add(const std::string& name, double length, bool isLooped, glm::vec3 way, float hand = 0) {
        auto motion = std::make_shared<Motion>();
        motion->name = name;
        motion->rig = rig;
        motion->length = length;
        motion->isLooped = isLooped;
        motion->turns = {{1, 0, 0, 0}, {1, 0, 0, 0}};
        motion->places = {{0, 0, 0}, {-1, 0, 0}, {1, hand, 0}, way, {-1, 0, 0}, {1, hand, 0}};
        model->Add(motion, name);
        return *motion;
    }
};

TEST_F(AnimatorTest, TellsEventsOnceAndInOrder) {
    Add("run", 1, true, {0, 0, 4}).events = {{0, "step", "right"}, {0.5, "step", "left"}};
    Add("shot", 1, false, {}).events = {{0, "ball_in", ""}, {0.4, "ball_out", ""}, {0.4, "sound", "Shoot"}};
    animator->Play("run");
    animator->Advance(0);
    animator->Advance(0);
    EXPECT_EQ(told, "step:right ");
    animator->Advance(2.1f);  // a frame that took two loops
    EXPECT_EQ(told, "step:right step:left step:right step:left step:right ");
    told.clear();
    animator->Play("shot");
    StepFrame(0.3);
    StepFrame(0.3);
    StepFrame(2);
    EXPECT_EQ(told, "ball_in:shot ball_out:shot sound:Shoot ");
    EXPECT_TRUE(animator->IsFinished());
    EXPECT_NEAR(animator->PlayedTime(), 2.6f, 1e-4f);
}

TEST_F(AnimatorTest, ALoopMayGoInSteps) {
    Add("breathe", 1, true, {}).places[4] = {-1, 1, 0};
    animator->LoopStep = 0.25f;
    animator->Play("breathe");
    std::set<float> heights;
    for (int i = 0; i < 60; ++i) {
        StepFrame(0.05);
        heights.insert(left->transform.LocalPosition().y);
    }
    EXPECT_EQ(heights, (std::set<float>{0, 0.25f, 0.5f, 0.75f}));
}

TEST_F(AnimatorTest, AListenerMayStartTheNextMotion) {
    Add("trap", 1, false, {}).events = {{0.5, "touch", "a"}, {0.6, "touch", "b"}};
    Add("run", 1, true, {0, 0, 4}).events = {{0, "step", "right"}};
    animator->OnEvent.Add([this](std::string name, std::string) {
        if (name == "touch" && animator->Playing() == "trap") animator->Play("run");
    });
    animator->Play("trap");
    StepFrame(0.7);
    EXPECT_EQ(told, "touch:a touch:b ");
    StepFrame(0.1);
    EXPECT_EQ(told, "touch:a touch:b step:right ");
}

TEST_F(AnimatorTest, MovesItsObjectByTheWayOfTheRoot) {
    Motion& turn = Add("turn", 1, true, {0, 0, 2});
    turn.turns[1] = FromEulerAngles({0, 90, 0});
    animator->Play("turn");
    man->transform.SetPosition({10, 0, 0});
    for (int i = 0; i < 8; ++i) animator->Advance(0.25f);  // ahead, a quarter turn, ahead again
    EXPECT_NEAR(man->transform.Position().x, 12, 1e-3);
    EXPECT_NEAR(man->transform.Position().z, 2, 1e-3);
    EXPECT_NEAR(man->transform.EulerAngles().y, 180, 0.1);
    EXPECT_EQ(man->Children()[0]->transform.LocalPosition(), glm::vec3(0));
    animator->HasRootMotion = false;
    animator->Advance(0.5f);
    EXPECT_NEAR(man->transform.Position().x, 12, 1e-3);
}

// One large step leads as far as many small ones, also while one motion takes over from another.
TEST_F(AnimatorTest, GaitsGoAtTheSpeedThatIsAsked) {
    Add("walk", 1, true, {0, 0, 1.5f}).pace = 1.5f;
    Add("run", 0.5, true, {0, 0, 3}).pace = 6;
    animator->Speed = 3;
    animator->Play("walk");
    for (int i = 0; i < 30; ++i) animator->Advance(1 / 30.0f);
    EXPECT_NEAR(man->transform.Position().z, 3, 1e-3);
    animator->Play("run");
    for (int i = 0; i < 30; ++i) animator->Advance(1 / 30.0f);
    EXPECT_NEAR(man->transform.Position().z, 6, 1e-3);
}

TEST_F(AnimatorTest, ShotsGrowOutOfARunAndLeadBackToIt) {
    Add("run", 0.8, true, {0, 0, 4}).pace = 5;
    Motion& shot = Add("shot", 1, false, {});
    shot.before = shot.next = "run";
    shot.beforeShare = 0.25f, shot.nextShare = 0.5f;
    Add("wave", 1, false, {});
    animator->Play("run");
    animator->Advance(0.1f);
    EXPECT_NEAR(animator->SecondsUntilFit("shot"), 0.1f, 1e-4f);
    EXPECT_EQ(animator->SecondsUntilFit("wave"), 0);
    animator->Speed = 2.5f;
    EXPECT_NEAR(animator->SecondsUntilFit("shot"), 0.2f, 1e-4f);
    animator->Speed = 0;
    animator->Advance(0.1f);
    animator->Play("shot");
    animator->Advance(0.9f);
    animator->Play("run");  // a tenth of a second early: at its end he is in the middle of a loop
    animator->Advance(0.1f);
    EXPECT_NEAR(animator->SecondsUntilFit("shot"), 0.6f, 1e-4f);
}

TEST_F(AnimatorTest, MirroredSidesChangePlaces) {
    Add("wave", 1, false, {1, 0, 2}, 0.7f).events = {{0.5, "step", "left"}};
    animator->Mirror = 0.5f;
    animator->Play("wave");
    animator->Advance(1);
    EXPECT_EQ(left->transform.LocalPosition(), glm::vec3(-1, 0.7f, 0));
    EXPECT_EQ(right->transform.LocalPosition(), glm::vec3(1, 0, 0));
    EXPECT_EQ(man->transform.Position(), glm::vec3(-1, 0, 2));
    EXPECT_EQ(told, "step:right ");
    animator->Mirror = 0;  // he changes over, without a jump
    animator->Advance(0.1f);
    EXPECT_NEAR(left->transform.LocalPosition().y, 0.35f, 1e-4f);
    EXPECT_NEAR(right->transform.LocalPosition().y, 0.35f, 1e-4f);
    animator->Advance(0.1f);
    EXPECT_NEAR(right->transform.LocalPosition().y, 0.7f, 1e-4f);
}

TEST_F(AnimatorTest, AMissingMotionIsToldAndChangesNothing) {
    LogCapture log;
    Add("idle", 1, true, {});
    animator->Play("idle");
    animator->Trigger("Fly");
    animator->Play("fly");
    EXPECT_EQ(animator->Playing(), "idle");
    EXPECT_NE(log.Text().find("Fly 1"), std::string::npos);
}

}  // namespace
