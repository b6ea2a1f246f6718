#include "engine/anim/Animator.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/World.h"

using namespace engine;

namespace {

// An animated object with a root and two hands, which are one unit to the left and right of the root.
struct AnimatorTest : testing::Test {
    int initialCount = RefCounted::CountInMemory();
    std::shared_ptr<Rig> rig = std::make_shared<Rig>();
    std::shared_ptr<Model> model = std::make_shared<Model>();
    Ptr<SceneObject> footballer = SceneObject::New("footballer"), left, right;
    Ptr<Animator> animator = footballer->AddComponent<Animator>();
    std::string eventLog;

    void SetUp() override {
        auto root = SceneObject::New("root", footballer);
        left = SceneObject::New("hand_l", root);
        right = SceneObject::New("hand_r", root);
        rig->rotatedNodes = {"root"};
        rig->translatedNodes = {"root", "hand_l", "hand_r"};
        rig->FindMirrorImages();

        auto table = std::make_shared<MotionTable>();
        table->model = model;
        table->root = "root";
        table->fade = 0.2f;
        animator->Motions = table;
        animator->HasRootMotion = true;
        animator->OnEvent.Add(
            [this](std::string name, std::string text) { eventLog += name + ":" + text + " "; });
    }
    void TearDown() override {
        footballer = left = right = nullptr;
        animator = nullptr;
        World::Clear();
        EXPECT_EQ(RefCounted::CountInMemory(), initialCount);
    }

    // Adds a motion with two keyframes, at its start and its end. At the end, the root has moved by
    // `rootOffset`. The right hand always has the given height.
    Motion& Add(const std::string& name, double length, bool isLooped, glm::vec3 rootOffset,
                float rightHandHeight = 0) {
        const glm::vec3 leftHand(-1, 0, 0), rightHand(1, rightHandHeight, 0);
        auto motion = std::make_shared<Motion>();
        motion->name = name;
        motion->rig = rig;
        motion->length = length;
        motion->isLooped = isLooped;
        motion->rotations = {{1, 0, 0, 0}, {1, 0, 0, 0}};
        motion->positions = {{0, 0, 0}, leftHand, rightHand, rootOffset, leftHand, rightHand};
        model->AddMotion(motion, name);
        return *motion;
    }
    void AdvanceByOneSecond() {
        for (int frame = 0; frame < 30; ++frame) animator->Advance(1 / 30.0f);
    }
};

TEST_F(AnimatorTest, ReportsEachEventOnceAndInOrder) {
    Add("run", 1, true, {0, 0, 4}).events = {{0, "step", "right"}, {0.5, "step", "left"}};
    Add("shot", 1, false, {}).events = {{0, "ball_in", ""}, {0.4, "ball_out", ""}, {0.4, "sound", "Shoot"}};

    animator->Play("run");
    animator->Advance(0);
    animator->Advance(0);
    EXPECT_EQ(eventLog, "step:right ");
    animator->Advance(2.1f);  // a single frame that spans two loops
    EXPECT_EQ(eventLog, "step:right step:left step:right step:left step:right ");

    eventLog.clear();
    animator->Play("shot");
    StepFrame(0.3);
    StepFrame(0.3);
    StepFrame(2);
    EXPECT_EQ(eventLog, "ball_in:shot ball_out:shot sound:Shoot ");
    EXPECT_TRUE(animator->IsFinished());
    EXPECT_NEAR(animator->PlayedTime(), 0.3f + 0.3f + 2, 1e-4f);
}

TEST_F(AnimatorTest, LoopsCanAdvanceInSteps) {
    Add("breathe", 1, true, {}).positions[4] = {-1, 1, 0};  // raises the left hand by one unit
    animator->LoopStep = 0.25f;
    animator->Play("breathe");

    std::set<float> heights;
    for (int i = 0; i < 60; ++i) {
        StepFrame(0.05);
        heights.insert(left->transform.LocalPosition().y);
    }
    EXPECT_EQ(heights, (std::set<float>{0, 0.25f, 0.5f, 0.75f}));
}

TEST_F(AnimatorTest, AnEventHandlerCanStartTheNextMotion) {
    Add("trap", 1, false, {}).events = {{0.5, "touch", "a"}, {0.6, "touch", "b"}};
    Add("run", 1, true, {0, 0, 4}).events = {{0, "step", "right"}};
    animator->OnEvent.Add([this](std::string name, std::string) {
        if (name == "touch" && animator->PlayingMotion() == "trap") animator->Play("run");
    });

    animator->Play("trap");
    StepFrame(0.7);
    EXPECT_EQ(eventLog, "touch:a touch:b ");

    StepFrame(0.1);
    EXPECT_EQ(eventLog, "touch:a touch:b step:right ");
}

TEST_F(AnimatorTest, AppliesRootMotionToItsObject) {
    // In each loop, the object moves forward by two units and turns right by 90°.
    Add("turn", 1, true, {0, 0, 2}).rotations[1] = FromEulerAngles({0, 90, 0});
    animator->Play("turn");
    footballer->transform.SetPosition({10, 0, 0});

    for (int i = 0; i < 8; ++i) animator->Advance(0.25f);
    EXPECT_NEAR(footballer->transform.Position().x, 10 + 2, 1e-3);
    EXPECT_NEAR(footballer->transform.Position().z, 2, 1e-3);
    EXPECT_NEAR(footballer->transform.EulerAngles().y, 180, 0.1);
    EXPECT_EQ(footballer->Children()[0]->transform.LocalPosition(), glm::vec3(0));

    animator->HasRootMotion = false;
    animator->Advance(0.5f);
    EXPECT_NEAR(footballer->transform.Position().x, 12, 1e-3);
}

// The root motion moves the object at the requested speed, even while two motions are blended.
TEST_F(AnimatorTest, GaitsMoveAtTheRequestedSpeed) {
    Add("walk", 1, true, {0, 0, 1.5f}).gaitSpeed = 1.5f;
    Add("run", 0.5, true, {0, 0, 3}).gaitSpeed = 6;
    animator->Speed = 3;

    animator->Play("walk");
    AdvanceByOneSecond();
    EXPECT_NEAR(footballer->transform.Position().z, 3, 1e-3);

    animator->Play("run");
    AdvanceByOneSecond();
    EXPECT_NEAR(footballer->transform.Position().z, 6, 1e-3);
}

// Otherwise, a standing character would lunge forward with a long stride.
TEST_F(AnimatorTest, AfterStandingAWalkStartsWhileTheFeetPassEachOther) {
    Add("idle", 1, true, {});
    Add("walk", 1, true, {0, 0, 1.5f}).gaitSpeed = 1.5f;
    Add("stop", 1, false, {}).previousGait = "walk";

    animator->Play("idle");
    animator->Advance(0.1f);
    animator->Play("walk");
    EXPECT_NEAR(animator->SecondsUntilInPhase("stop"), 0.75f, 1e-4f) << "a quarter of the cycle is over";
}

TEST_F(AnimatorTest, TransitionsFitThePhasesOfTheirGaits) {
    Add("run", 0.8, true, {0, 0, 4}).gaitSpeed = 5;
    Motion& shot = Add("shot", 1, false, {});
    shot.previousGait = shot.nextGait = "run";
    shot.entryPhase = 0.25f;  // 0.2 s after the start of a run cycle
    shot.exitPhase = 0.5f;
    Add("wave", 1, false, {});

    animator->Play("run");
    animator->Advance(0.1f);
    EXPECT_NEAR(animator->SecondsUntilInPhase("shot"), 0.1f, 1e-4f);
    EXPECT_EQ(animator->SecondsUntilInPhase("wave"), 0);
    animator->Speed = 2.5f;
    EXPECT_NEAR(animator->SecondsUntilInPhase("shot"), 0.2f, 1e-4f) << "at half speed it takes twice as long";
    animator->TimeScale = 0.5f;
    EXPECT_NEAR(animator->SecondsUntilInPhase("shot"), 0.4f, 1e-4f);
    animator->TimeScale = 1;

    // After a complete shot, the run continues in the middle of its cycle (exitPhase). This shot is
    // interrupted 0.1 s before its end, so the run continues 0.1 s before the middle.
    animator->Speed = 0;
    animator->Advance(0.1f);
    animator->Play("shot");
    animator->Advance(0.9f);
    animator->Play("run");
    animator->Advance(0.1f);
    EXPECT_NEAR(animator->SecondsUntilInPhase("shot"), 0.6f, 1e-4f);
}

TEST_F(AnimatorTest, MirroringSwapsLeftAndRight) {
    Add("wave", 1, false, {1, 0, 2}, 0.7f).events = {{0.5, "step", "left"}};

    animator->Mirror = 0.5f;
    animator->Play("wave");
    animator->Advance(1);
    EXPECT_EQ(left->transform.LocalPosition(), glm::vec3(-1, 0.7f, 0));
    EXPECT_EQ(right->transform.LocalPosition(), glm::vec3(1, 0, 0));
    EXPECT_EQ(footballer->transform.Position(), glm::vec3(-1, 0, 2));
    EXPECT_EQ(eventLog, "step:right ");

    animator->Mirror = 0;  // starts a cross-fade to the unmirrored pose
    animator->Advance(0.1f);
    EXPECT_NEAR(left->transform.LocalPosition().y, 0.7f / 2, 1e-4f);
    EXPECT_NEAR(right->transform.LocalPosition().y, 0.7f / 2, 1e-4f);
    animator->Advance(0.1f);
    EXPECT_NEAR(right->transform.LocalPosition().y, 0.7f, 1e-4f);
}

TEST_F(AnimatorTest, AMissingMotionIsLoggedAndIgnored) {
    Add("idle", 1, true, {});
    animator->Play("idle");

    LogCapture log;
    animator->Trigger("Fly");
    animator->Play("fly");
    EXPECT_EQ(animator->PlayingMotion(), "idle");
    EXPECT_TRUE(log.Contains("trigger Fly in state 1"));
}

}  // namespace
