#pragma once
#include "engine/core/Component.h"

namespace engine {

class SphereCollider;

// Simulates the movement of its object with gravity and air resistance. The object bounces off box colliders
// if it has an enabled SphereCollider. Kinematic bodies aren't simulated; other code moves them.
class RigidBody : public Component {
public:
    static constexpr float gravity = 9.8f;  // world units per second squared

    glm::vec3 Velocity{0};  // world units per second
    bool UseGravity = true;
    bool IsKinematic = false;
    float Drag = 0;       // fraction of the speed lost per second; negative values count as 0
    float Bounce = 0.5f;  // fraction of the impact speed that is kept when bouncing off a surface

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Physics;
    void Step(float seconds);
    void MoveAndBounce(const SphereCollider& collider, float seconds);

    BOOST_DESCRIBE_CLASS(RigidBody, (Component), (Velocity, UseGravity, IsKinematic, Drag, Bounce), (), ())
};

}  // namespace engine
