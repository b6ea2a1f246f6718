#pragma once
#include "engine/core/Component.h"

namespace engine {

// A thing that flies by itself, such as a ball: falls, slows down in the air, and bounces off box colliders
// while its own sphere collider is on. A kinematic one stays where others put it.
class RigidBody : public Component {
public:
    static constexpr float gravity = 9.8f;

    glm::vec3 Velocity{0};  // world units a second
    bool UseGravity = true;
    bool IsKinematic = false;
    float Drag = 0;       // share of the speed lost a second; a negative one counts as none
    float Bounce = 0.5f;  // share of the speed that a hit gives back

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Physics;
    void Step(float seconds);

    BOOST_DESCRIBE_CLASS(RigidBody, (Component), (Velocity, UseGravity, IsKinematic, Drag, Bounce), (), ())
};

}  // namespace engine
