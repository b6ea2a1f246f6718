#include "engine/physics/RigidBody.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"

namespace engine {

// Moves all bodies that are on, once a frame.
class Physics {
public:
    // Never destroyed: the frame loop keeps its step.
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

// Out of the box by the shortest way, and back from that side.
void BounceOff(const BoxCollider& box, float radius, float bounce, glm::vec3& center, glm::vec3& velocity) {
    glm::vec3 half = box.Size * box.transform().WorldScale() / 2.0f;
    glm::quat turn = box.transform().Rotation();
    glm::vec3 middle = box.transform().ToWorld(box.Center);
    glm::vec3 local = glm::inverse(turn) * (center - middle), nearest = glm::clamp(local, -half, half);
    glm::vec3 normal = local - nearest;
    float far = glm::length(normal), depth = radius - far;
    if (depth <= 0) return;
    if (far > 0) {
        normal /= far;
    } else {  // its middle is inside
        glm::vec3 left = half - glm::abs(local);
        int axis = left.x < left.y && left.x < left.z ? 0 : left.y < left.z ? 1 : 2;
        normal = glm::vec3(0);
        normal[axis] = local[axis] < 0 ? -1 : 1;
        depth = left[axis] + radius;
    }
    normal = turn * normal;
    center += normal * depth;
    float towards = glm::dot(velocity, normal);
    if (towards < 0) velocity -= normal * towards * (1 + bounce);
}

}  // namespace

// In steps no longer than the hull, so that nothing is flown through.
void RigidBody::Step(float seconds) {
    if (IsKinematic || seconds <= 0) return;
    if (UseGravity) Velocity.y -= gravity * seconds;
    Velocity *= std::max(0.0f, 1 - std::max(Drag, 0.0f) * seconds);
    Ptr<SphereCollider> hull = Get<SphereCollider>();
    if (!hull || !hull->IsActiveAndEnabled()) {
        transform().SetPosition(transform().Position() + Velocity * seconds);
        return;
    }
    glm::vec3 offset = transform().ToWorld(hull->Center) - transform().Position();
    float radius = hull->Radius * transform().WorldScale().x;
    float way = glm::length(Velocity) * seconds;
    int steps = std::clamp(static_cast<int>(std::ceil(way / std::max(radius, 0.01f))), 1, 64);
    glm::vec3 center = transform().Position() + offset;
    for (int i = 0; i < steps; ++i) {
        center += Velocity * (seconds / static_cast<float>(steps));
        for (const BoxCollider* box : BoxCollider::All()) BounceOff(*box, radius, Bounce, center, Velocity);
    }
    transform().SetPosition(center - offset);
}

REGISTER_COMPONENT(RigidBody)

}  // namespace engine
