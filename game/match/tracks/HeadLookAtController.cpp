#include "game/match/tracks/HeadLookAtController.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {
namespace {

constexpr float upSpeed = 5;  // rate at which the up direction of the head is adjusted, per second

glm::quat ParentRotation(const BendingSegment& segment) {
    const auto& parent = segment.FirstTransform->Parent();
    return parent ? parent->transform.Rotation() : glm::quat(1, 0, 0, 0);
}

glm::quat LookRotation(glm::vec3 forward, glm::vec3 up) { return glm::quatLookAtLH(forward, up); }

// Normalizes both vectors and makes `up` perpendicular to `forward`.
void OrthoNormalize(glm::vec3& forward, glm::vec3& up) {
    forward = glm::normalize(forward);
    up = glm::normalize(up - forward * glm::dot(up, forward));
}

glm::vec3 Interpolate(glm::vec3 a, glm::vec3 b, float fraction) {
    a = glm::normalize(a);
    b = glm::normalize(b);
    float angle = std::acos(std::clamp(glm::dot(a, b), -1.0f, 1.0f));
    if (angle < 1e-4f) return b;
    return (a * std::sin((1 - fraction) * angle) + b * std::sin(fraction * angle)) / std::sin(angle);
}

float Sign(float value) { return value < 0 ? -1.0f : 1.0f; }

// Returns the total angle by which a chain of joints bends to look at a target. `angle` is the angle between
// the head's initial direction and the target. Both angles are in degrees.
float BendAngle(const BendingSegment& s, float angle) {
    float excess = std::max(0.0f, std::abs(angle) - s.ThresholdAngleDifference);
    float bend = std::max(excess * std::abs(s.BendingMultiplier), std::abs(angle) - s.MaxAngleDifference);
    return std::clamp(bend * Sign(angle) * Sign(s.BendingMultiplier), -s.MaxBendingAngle, s.MaxBendingAngle);
}

}  // namespace

float HeadLookAtController::AngleAroundAxis(glm::vec3 a, glm::vec3 b, glm::vec3 axis) {
    axis = glm::normalize(axis);
    a -= axis * glm::dot(a, axis);
    b -= axis * glm::dot(b, axis);
    float lengths = glm::length(a) * glm::length(b);
    if (lengths < 1e-8f) return 0;
    float angle = glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)));
    return glm::dot(axis, glm::cross(a, b)) < 0 ? -angle : angle;
}

void HeadLookAtController::OnFirstFrame() {
    if (!RootNode) RootNode = Object();
    for (BendingSegment& segment : Segments) SetUp(segment);
}

void HeadLookAtController::SetUp(BendingSegment& s) const {
    glm::quat toParent = glm::inverse(ParentRotation(s)) * RootNode->transform.Rotation();
    s.DeferenceLookDir = toParent * glm::normalize(HeadLookVector);
    s.DirUp = s.ReferenceUpDir = toParent * glm::normalize(HeadUpVector);
    s.Chain.clear();
    s.OrigRotations.clear();
    for (auto joint = s.LastTransform; joint; joint = joint->Parent()) {
        s.Chain.push_back(joint);
        s.OrigRotations.push_back(joint->transform.LocalRotation());
        if (joint == s.FirstTransform) break;
    }
}

void HeadLookAtController::OnLateFrame() {
    if (engine::Time::Delta() == 0) return;
    for (BendingSegment& segment : Segments)
        if (IsLookAtTarget || std::abs(segment.AngleH) + std::abs(segment.AngleV) > 0.5f) Bend(segment);
}

void HeadLookAtController::Bend(BendingSegment& s) const {
    if (OverrideAnimation)
        for (std::size_t i = 0; i < s.Chain.size(); ++i)
            s.Chain[i]->transform.SetLocalRotation(s.OrigRotations[i]);
    glm::vec3 direction = LookAtTarget - s.LastTransform->transform.Position();
    glm::quat parent = ParentRotation(s);
    float h = 0, v = 0;  // horizontal and vertical angles to the target; 0 without a target
    if (IsLookAtTarget && glm::length(direction) > 1e-4f) {
        glm::vec3 goal = glm::inverse(parent) * glm::normalize(direction);
        glm::vec3 flat = goal - s.ReferenceUpDir * glm::dot(goal, s.ReferenceUpDir);
        h = AngleAroundAxis(s.DeferenceLookDir, goal, s.ReferenceUpDir);
        v = AngleAroundAxis(flat, goal, glm::cross(s.ReferenceUpDir, goal));
    }
    float blend = std::min(1.0f, engine::Time::Delta() * s.Responsiveness);
    s.AngleH = glm::mix(s.AngleH, BendAngle(s, h), blend);
    s.AngleV = glm::mix(s.AngleV, BendAngle(s, v), blend);

    glm::vec3 right = glm::cross(s.ReferenceUpDir, s.DeferenceLookDir);
    glm::vec3 look = glm::angleAxis(glm::radians(s.AngleH), s.ReferenceUpDir) *
                     glm::angleAxis(glm::radians(s.AngleV), right) * s.DeferenceLookDir;
    glm::vec3 up = s.ReferenceUpDir;
    OrthoNormalize(look, up);
    s.DirUp = Interpolate(s.DirUp, up, std::min(1.0f, engine::Time::Delta() * upSpeed));
    OrthoNormalize(look, s.DirUp);

    glm::quat rotation = parent * LookRotation(look, s.DirUp) *
                         glm::inverse(parent * LookRotation(s.DeferenceLookDir, s.ReferenceUpDir));
    if (rotation.w < 0) rotation = -rotation;
    glm::quat jointRotation =
        glm::slerp(glm::quat(1, 0, 0, 0), rotation, Effect / static_cast<float>(s.Chain.size()));
    for (const auto& joint : s.Chain)
        joint->transform.SetRotation(jointRotation * joint->transform.Rotation());
}

REGISTER_COMPONENT(HeadLookAtController)

}  // namespace game
