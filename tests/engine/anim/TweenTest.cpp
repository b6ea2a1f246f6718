/*
 * Runs tweens by stepping frames by hand and checks the values they deliver, their ends, and how
 * they react to delays, game time, destroyed objects and failing callbacks. A tween belongs to a
 * SceneObject, which is what StopAll and IsRunning refer to. The time scale and the world are
 * global, so TearDown resets them. A separate test checks the easing curves.
 */
#include "engine/anim/Tween.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace {

using engine::Ease;
using engine::Ptr;
using engine::SceneObject;
using engine::Tween;

// Fade gets just the object and has to find Alpha in this type, which is described and registered
// for that.
struct TransparentComponent : engine::Component {
    float Alpha = 0.5f;
    BOOST_DESCRIBE_CLASS(TransparentComponent, (engine::Component), (Alpha), (), ())
};
REGISTER_COMPONENT(TransparentComponent)

void Frames(int count) {
    for (int i = 0; i < count; ++i) engine::StepFrame(engine::Time::frameLength);
}

struct TweenTest : testing::Test {
    int initialCount = engine::RefCounted::CountInMemory();
    Ptr<SceneObject> object = SceneObject::New("Ball");

    void TearDown() override {
        object = nullptr;
        engine::World::Clear();
        Frames(1);
        EXPECT_EQ(engine::RefCounted::CountInMemory(), initialCount);
        engine::Time::SetScale(1);
    }
};

TEST_F(TweenTest, InterpolatesAValueAndEndsOnce) {
    std::vector<float> steps;
    int ends = 0;
    Tween::Value(object, 10, 20, {.seconds = 0.1f, .onEnd = [&] { ++ends; }},
                 [&](float value) { steps.push_back(value); });

    // The tween takes three frames, since 0.1 s is three frame lengths; the other three would
    // reveal extra steps or a second end.
    Frames(6);
    ASSERT_EQ(steps.size(), 3u);
    EXPECT_NEAR(steps[0], 10 + 10 / 3.0f, 0.01f);
    EXPECT_NEAR(steps[1], 10 + 20 / 3.0f, 0.01f);
    EXPECT_EQ(steps[2], 20);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(Tween::IsRunning(object));
}

TEST_F(TweenTest, WaitsForItsDelayInGameTime) {
    std::vector<float> steps;
    Tween::Value(object, 0, 1, {.seconds = 1, .delay = 0.5f}, [&](float value) { steps.push_back(value); });
    engine::StepFrame(0.4);
    EXPECT_TRUE(steps.empty());

    engine::Time::SetScale(0);
    engine::StepFrame(10);
    EXPECT_TRUE(steps.empty()) << "game time stands still";

    engine::Time::SetScale(1);
    engine::StepFrame(0.35);
    EXPECT_EQ(steps.size(), 1u);
    // The part of the frame after the delay counts: 0.75 s of game time less 0.5 s of delay gives
    // 0.25.
    EXPECT_NEAR(steps[0], 0.4f + 0.35f - 0.5f, 1e-4f);
}

TEST_F(TweenTest, StartsFromTheObjectsStateAfterTheDelay) {
    auto parent = SceneObject::New("Pitch");
    parent->transform.SetPosition({100, 0, 0});
    object->SetParent(parent);
    auto faded = object->AddComponent<TransparentComponent>();
    Tween::Move(object, {110, 0, 0}, {.seconds = 1, .delay = 1});
    Tween::Fade(object, 1, {.seconds = 1, .delay = 1});
    // Set after the tweens are created but before their delay ends, so this is where Move starts.
    // Its target is a world position, (10, 0, 0) relative to the parent, and halfway from (0, 4,
    // 0) lies (5, 2, 0).
    object->transform.SetLocalPosition({0, 4, 0});

    engine::StepFrame(1.5);  // both tweens are halfway
    EXPECT_NEAR(glm::distance(object->transform.LocalPosition(), {5, 2, 0}), 0, 1e-4f);
    EXPECT_NEAR(faded->Alpha, 0.75f, 1e-4f);

    Tween::StopAll(object);
    engine::StepFrame(1);
    EXPECT_NEAR(faded->Alpha, 0.75f, 1e-4f);
}

TEST_F(TweenTest, MovesAlongACurveAtConstantSpeed) {
    // The points are 1 and 9 units apart; at constant speed, 10 units in 10 s still make 1 unit
    // per second.
    Tween::MoveAlong(object, {{0, 0, 0}, {1, 0, 0}, {10, 0, 0}}, {.seconds = 10});
    for (int second = 1; second <= 10; ++second) {
        engine::StepFrame(1);
        EXPECT_NEAR(object->transform.Position().x, second, 0.05f);
    }

    const glm::vec3 corner(4, 0, 0);
    Tween::MoveAlong(object, {{0, 0, 0}, corner, {4, 0, 4}}, {.seconds = 2});
    engine::StepFrame(1);
    EXPECT_NEAR(glm::distance(object->transform.Position(), corner), 0, 0.05f);
}

TEST_F(TweenTest, StopsWhenItsObjectIsDestroyedOrACallbackFails) {
    int steps = 0;
    auto other = SceneObject::New("Other");
    Tween::Value(object, 0, 1, {.seconds = 9, .onEnd = [&] { steps = 100; }}, [&](float) { ++steps; });
    Tween::Value(other, 0, 1, {.seconds = 9}, [&](float) { throw std::runtime_error("broken"); });
    engine::LogCapture log;
    Frames(2);
    // Two frames have passed but the error is logged once: the tween is dropped at its first
    // exception, while the other goes on.
    EXPECT_EQ(log.Text(), "a tween ended with an error: broken\n");

    engine::DestroyNow(object);
    Frames(2);
    // This step exceeds the tween's 9 s; if the tween still ran, onEnd would set steps to 100.
    engine::StepFrame(10);
    EXPECT_EQ(steps, 2);
}

TEST_F(TweenTest, CallbacksMayStopAndStartOtherTweens) {
    std::string callLog;
    auto other = SceneObject::New("Other");

    // The callback changes the set of tweens while a frame is processing them: "b" is stopped
    // before its turn, and "c" starts from inside "a".
    Tween::Value(object, 0, 1, {.seconds = 0}, [&](float) {
        callLog += "a";
        Tween::StopAll(other);
        Tween::Value(object, 0, 1, {.seconds = 0}, [&](float) { callLog += "c"; });
    });
    Tween::Value(other, 0, 1, {.seconds = 0}, [&](float) { callLog += "b"; });

    Frames(2);
    EXPECT_EQ(callLog, "ac");
}

TEST(Ease, MatchesKnownValues) {
    struct Case {
        Ease ease;
        float time, value;
    };
    const Case cases[] = {
        {Ease::Linear, 0.25f, 0.25f},     {Ease::QuadIn, 0.5f, 0.25f},      {Ease::QuadOut, 0.5f, 0.75f},
        {Ease::QuadInOut, 0.25f, 0.125f}, {Ease::QuadInOut, 0.75f, 0.875f}, {Ease::CubicIn, 0.5f, 0.125f},
        {Ease::CubicOut, 0.5f, 0.875f},   {Ease::SineIn, 1 / 3.0f, 0.134f}, {Ease::SineInOut, 0.25f, 0.1464f},
        {Ease::SineOut, 1 / 3.0f, 0.5f},  {Ease::ExpoOut, 0.5f, 0.969f},
    };
    for (const auto& [ease, time, value] : cases) {
        SCOPED_TRACE(testing::Message() << "ease " << int(ease) << " at " << time);
        EXPECT_NEAR(engine::ApplyEase(ease, time), value, 0.001f);
        // The ends must be exact: the usual ExpoOut formula 1 - 2^(-10t), which gives 0.969 at
        // 0.5, would yield 0.999 at 1.
        EXPECT_EQ(engine::ApplyEase(ease, 0), 0);
        EXPECT_EQ(engine::ApplyEase(ease, 1), 1);
    }
}

}  // namespace
