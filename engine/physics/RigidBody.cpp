#include "engine/physics/RigidBody.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"

namespace engine {

// Updates all enabled rigid bodies once per frame.
class Physics {
public:
    // This singleton is never destroyed, because the frame loop holds a pointer to it.
    static Physics& Instance() {
        static Physics& physics = *new Physics;
        return physics;
    }

    std::vector<RigidBody*> bodies;

private:
    Physics() {
        AddStep(Stage::Physics, [this] {
            for (RigidBody* body : std::vector(bodies)) body->Step(Time::Delta());
        });
    }
};

void RigidBody::OnEnabled() { Physics::Instance().bodies.push_back(this); }
void RigidBody::OnDisabled() { std::erase(Physics::Instance().bodies, this); }

namespace {

// Moves a sphere that intersects the box to the nearest position outside the box, and reflects the
// velocity of the sphere.
void BounceOff(const BoxCollider& box, float radius, float bounce, glm::vec3& center, glm::vec3& velocity) {
    glm::vec3 halfSize = box.Size * box.transform().WorldScale() / 2.0f;
    glm::quat rotation = box.transform().Rotation();
    glm::vec3 boxCenter = box.transform().ToWorld(box.Center);
    glm::vec3 local = glm::inverse(rotation) * (center - boxCenter),
              nearest = glm::clamp(local, -halfSize, halfSize);
    glm::vec3 normal = local - nearest;
    float distance = glm::length(normal), depth = radius - distance;
    if (depth <= 0) return;
    if (distance > 0) {
        normal /= distance;
    } else {  // the sphere's centre is inside the box
        glm::vec3 distanceToSide = halfSize - glm::abs(local);
        int axis = distanceToSide.x < distanceToSide.y && distanceToSide.x < distanceToSide.z ? 0
                   : distanceToSide.y < distanceToSide.z                                      ? 1
                                                                                              : 2;
        normal = glm::vec3(0);
        normal[axis] = local[axis] < 0 ? -1 : 1;
        depth = distanceToSide[axis] + radius;
    }
    normal = rotation * normal;
    center += normal * depth;
    float normalSpeed = glm::dot(velocity, normal);
    if (normalSpeed < 0) velocity -= normal * normalSpeed * (1 + bounce);
}

}  // namespace

// Moves the body in several small steps, so a fast body doesn't pass through a box.
void RigidBody::Step(float seconds) {
    if (IsKinematic || seconds <= 0) return;
    if (UseGravity) Velocity.y -= gravity * seconds;
    Velocity *= std::max(0.0f, 1 - std::max(Drag, 0.0f) * seconds);
    Ptr<SphereCollider> collider = Get<SphereCollider>();
    if (!collider || !collider->IsActiveAndEnabled()) {
        transform().SetPosition(transform().Position() + Velocity * seconds);
        return;
    }
    glm::vec3 offset = transform().ToWorld(collider->Center) - transform().Position();
    float radius = collider->Radius * transform().WorldScale().x;
    float distance = glm::length(Velocity) * seconds;
    int steps = std::clamp(static_cast<int>(std::ceil(distance / std::max(radius, 0.01f))), 1, 64);
    glm::vec3 center = transform().Position() + offset;
    for (int i = 0; i < steps; ++i) {
        center += Velocity * (seconds / static_cast<float>(steps));
        for (const BoxCollider* box : BoxCollider::All()) BounceOff(*box, radius, Bounce, center, Velocity);
    }
    transform().SetPosition(center - offset);
}

REGISTER_COMPONENT(RigidBody)

}  // namespace engine
