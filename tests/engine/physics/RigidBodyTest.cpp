#include "engine/physics/RigidBody.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/core/World.h"
#include "engine/physics/Collider.h"

using namespace engine;

namespace {

class RigidBodyTest : public testing::Test {
protected:
    void SetUp() override {
        auto object = SceneObject::New("ball");
        body = object->AddComponent<RigidBody>();
        collider = object->AddComponent<SphereCollider>();
        collider->Radius = 0.138f;
        ground = SceneObject::New("ground")->AddComponent<BoxCollider>();
        ground->Size = {100, 1, 100};
        ground->transform().SetPosition({0, -0.5f, 0});
    }
    void TearDown() override {
        body = nullptr;
        collider = nullptr;
        ground = nullptr;
        World::Clear();
    }
    glm::vec3 After(float seconds) {
        for (int i = 0; i < std::lround(seconds * 30); ++i) StepFrame(1.0 / 30);
        return body->transform().Position();
    }

    Ptr<RigidBody> body;
    Ptr<SphereCollider> collider;
    Ptr<BoxCollider> ground;
};

TEST_F(RigidBodyTest, BodiesFallAndComeToRestOnTheGround) {
    body->transform().SetPosition({0, 3, 0});
    body->Velocity = {2, 0, 0};
    EXPECT_NEAR(After(0.5f).y, 3 - 4.9f * 0.25f, 0.2f);
    EXPECT_NEAR(After(6).y, 0.138f, 0.05f);
}

TEST_F(RigidBodyTest, FastBodiesDontPassThroughWalls) {
    ground->transform().SetPosition({0, 0, 5});
    ground->Size = {20, 20, 0.1f};
    body->UseGravity = false;
    body->Velocity = {0, 0, 60};
    EXPECT_LT(After(0.5f).z, 5);
    EXPECT_NEAR(body->Velocity.z, -30, 0.1f);
}

TEST_F(RigidBodyTest, BodiesWithoutAColliderFallThroughTheGroundAndKinematicBodiesStay) {
    collider->SetEnabled(false);
    body->transform().SetPosition({0, 1, 0});
    EXPECT_LT(After(1).y, -2);
    body->IsKinematic = true;
    glm::vec3 position = body->transform().Position();
    EXPECT_EQ(After(1), position);
}

TEST_F(RigidBodyTest, BodiesSlowDownInTheAirButNeverSpeedUp) {
    body->UseGravity = false;
    body->Velocity = {10, 0, 0};
    body->Drag = -1;
    After(1);
    EXPECT_FLOAT_EQ(body->Velocity.x, 10);
    body->Drag = 1;
    After(1);
    EXPECT_NEAR(body->Velocity.x, 3.6f, 0.1f);
}

}  // namespace
