#include "engine/physics/RigidBody.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <optional>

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
        RunEveryFrame(Stage::Physics, [this] {
            for (RigidBody* body : std::vector(bodies)) body->Step(Time::Delta());
        });
    }
};

void RigidBody::OnEnabled() { Physics::Instance().bodies.push_back(this); }
void RigidBody::OnDisabled() { std::erase(Physics::Instance().bodies, this); }

namespace {

// How a sphere overlaps a box: the shortest way out of the box is `depth` units along the normal.
struct Contact {
    glm::vec3 normal;
    float depth;
};

// Returns the contact of a sphere with a box that is centred at the origin, or nothing if they don't overlap.
std::optional<Contact> FindContact(glm::vec3 center, float radius, glm::vec3 halfSize) {
    const glm::vec3 nearest = glm::clamp(center, -halfSize, halfSize);
    const glm::vec3 offset = center - nearest;
    const float distance = glm::length(offset), depth = radius - distance;
    if (depth <= 0) return std::nullopt;
    if (distance > 0) return Contact{offset / distance, depth};

    // The sphere's centre is inside the box, so the sphere leaves the box through the nearest side.
    const glm::vec3 distanceToSide = halfSize - glm::abs(center);
    int axis = distanceToSide.y < distanceToSide.z ? 1 : 2;
    if (distanceToSide.x < distanceToSide.y && distanceToSide.x < distanceToSide.z) axis = 0;
    glm::vec3 normal(0);
    normal[axis] = center[axis] < 0 ? -1 : 1;
    return Contact{normal, distanceToSide[axis] + radius};
}

// Moves a sphere that overlaps the box to the nearest position outside the box, and reflects the velocity of
// the sphere. `restitution` is the fraction of the impact speed that is kept.
void BounceOff(const BoxCollider& box, float radius, float restitution, glm::vec3& center,
               glm::vec3& velocity) {
    const glm::vec3 halfSize = box.Size * box.transform().WorldScale() / 2.0f;
    const glm::quat rotation = box.transform().Rotation();
    const glm::vec3 boxCenter = box.transform().ToWorld(box.Center);
    const glm::vec3 localCenter = glm::inverse(rotation) * (center - boxCenter);
    const std::optional<Contact> contact = FindContact(localCenter, radius, halfSize);
    if (!contact) return;

    const glm::vec3 normal = rotation * contact->normal;
    center += normal * contact->depth;
    const float normalSpeed = glm::dot(velocity, normal);
    if (normalSpeed < 0) velocity -= normal * normalSpeed * (1 + restitution);
}

}  // namespace

void RigidBody::Step(float seconds) {
    if (IsKinematic || seconds <= 0) return;
    if (UseGravity) Velocity.y -= gravity * seconds;
    Velocity *= std::max(0.0f, 1 - std::max(Drag, 0.0f) * seconds);

    Ptr<SphereCollider> collider = Get<SphereCollider>();
    if (collider && collider->IsActiveAndEnabled())
        MoveAndBounce(*collider, seconds);
    else
        transform().SetPosition(transform().Position() + Velocity * seconds);
}

// Moves the body in several small steps, so a fast body doesn't pass through a box.
void RigidBody::MoveAndBounce(const SphereCollider& collider, float seconds) {
    constexpr float minStepLength = 0.01f;
    constexpr int maxStepCount = 64;
    const float radius = collider.Radius * transform().WorldScale().x;
    const float distance = glm::length(Velocity) * seconds;
    const float stepsNeeded = std::ceil(distance / std::max(radius, minStepLength));
    const int stepCount = std::clamp(static_cast<int>(stepsNeeded), 1, maxStepCount);

    const glm::vec3 centerOffset = transform().ToWorld(collider.Center) - transform().Position();
    glm::vec3 center = transform().Position() + centerOffset;
    for (int i = 0; i < stepCount; ++i) {
        center += Velocity * (seconds / static_cast<float>(stepCount));
        for (const BoxCollider* box : BoxCollider::All()) BounceOff(*box, radius, Bounce, center, Velocity);
    }
    transform().SetPosition(center - centerOffset);
}

REGISTER_COMPONENT(RigidBody)

}  // namespace engine
