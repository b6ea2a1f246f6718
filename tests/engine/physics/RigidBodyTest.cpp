/*
 * Runs the physics in frames of 1/30 s and checks how a body falls, lands, bounces and slows down.
 * The fixture puts a ball and a box as the ground into the shared World, and the tests change
 * their properties before stepping. Time adds up within a test: a second call of PositionAfter
 * continues where the first one ended.
 */
#include "engine/physics/RigidBody.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/core/World.h"
#include "engine/physics/Collider.h"

using namespace engine;

namespace {

// A ball at the origin and a large horizontal ground, whose surface is at a height of 0.
class RigidBodyTest : public testing::Test {
protected:
    static constexpr float ballRadius = 0.138f;

    void SetUp() override {
        auto object = SceneObject::New("ball");
        ball = object->AddComponent<RigidBody>();
        collider = object->AddComponent<SphereCollider>();
        collider->Radius = ballRadius;
        ground = SceneObject::New("ground")->AddComponent<BoxCollider>();
        ground->Size = {100, 1, 100};
        // The box is 1 high, so its centre has to lie at -0.5 to bring its top to 0.
        ground->transform().SetPosition({0, -0.5f, 0});
    }
    void TearDown() override {
        ball = nullptr;
        collider = nullptr;
        ground = nullptr;
        World::Clear();
    }

    // Simulates this time and returns the new position of the ball.
    glm::vec3 PositionAfter(float seconds) {
        for (int i = 0; i < std::lround(seconds * 30); ++i) StepFrame(1.0 / 30);
        return ball->transform().Position();
    }

    Ptr<RigidBody> ball;
    Ptr<SphereCollider> collider;
    Ptr<BoxCollider> ground;
};

TEST_F(RigidBodyTest, BodiesFallAndComeToRestOnTheGround) {
    ball->transform().SetPosition({0, 3, 0});
    ball->Velocity = {2, 0, 0};
    constexpr float gravity = 9.8f, seconds = 0.5f;
    // The exact height is 3 - 4.9 * 0.25 = 1.775; the tolerance covers the error of moving in
    // whole frames.
    EXPECT_NEAR(PositionAfter(seconds).y, 3 - gravity / 2 * seconds * seconds, 0.2f);
    EXPECT_NEAR(PositionAfter(6).y, ballRadius, 0.05f);
}

TEST_F(RigidBodyTest, FastBodiesDontPassThroughWalls) {
    // Turns the ground into a thin wall in front of the ball.
    ground->transform().SetPosition({0, 0, 5});
    ground->Size = {20, 20, 0.1f};

    ball->UseGravity = false;
    // The ball moves by 2 per frame, from z = 4 to 6, and would skip the wall if only its
    // positions at the ends of frames were tested.
    ball->Velocity = {0, 0, 60};
    EXPECT_LT(PositionAfter(0.5f).z, 5);
    EXPECT_NEAR(ball->Velocity.z, -60 / 2, 0.1f) << "the ball bounces off at half its speed";
}

TEST_F(RigidBodyTest, BodiesWithoutAColliderFallThroughTheGroundAndKinematicBodiesStay) {
    collider->SetEnabled(false);
    ball->transform().SetPosition({0, 1, 0});
    EXPECT_LT(PositionAfter(1).y, -2);

    ball->IsKinematic = true;
    const glm::vec3 position = ball->transform().Position();
    EXPECT_EQ(PositionAfter(1), position);
}

TEST_F(RigidBodyTest, BodiesSlowDownInTheAirButNeverSpeedUp) {
    ball->UseGravity = false;
    ball->Velocity = {10, 0, 0};

    // A negative drag must not act as a gain, which would multiply the speed by (1 + 1 / 30) ^ 30,
    // about 2.7.
    ball->Drag = -1;
    PositionAfter(1);
    EXPECT_FLOAT_EQ(ball->Velocity.x, 10);

    ball->Drag = 1;
    PositionAfter(1);
    EXPECT_NEAR(ball->Velocity.x, 3.6f, 0.1f);  // (1 - 1 / 30) ^ 30 of the speed is left after 30 frames
}

}  // namespace
