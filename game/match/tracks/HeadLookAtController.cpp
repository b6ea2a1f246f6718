/*
 * Turns a chain of joints, such as neck and head, gradually towards a target. In the first frame,
 * each segment stores its joints, their rotations and its reference directions, relative to the
 * parent of its first joint. In every late frame, the angles to the target are limited, smoothed
 * and converted to a look direction, and the resulting rotation is shared among the joints.
 * AngleH, AngleV and DirUp carry the smoothed state from one frame to the next.
 */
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

// A segment without a parent uses the identity, so its reference directions are then in world
// space.
glm::quat ParentRotation(const BendingSegment& segment) {
    const auto& parent = segment.FirstTransform->Parent();
    return parent ? parent->transform.Rotation() : glm::quat(1, 0, 0, 0);
}

glm::quat LookRotation(glm::vec3 forward, glm::vec3 up) { return glm::quatLookAtLH(forward, up); }

// Normalizes both vectors and makes `up` perpendicular to `forward`.
void OrthoNormalize(glm::vec3& forward, glm::vec3& up) {
    // Neither vector may be zero, and they must not be parallel, or the result is NaN.
    forward = glm::normalize(forward);
    up = glm::normalize(up - forward * glm::dot(up, forward));
}

glm::vec3 InterpolateDirection(glm::vec3 a, glm::vec3 b, float fraction) {
    a = glm::normalize(a);
    b = glm::normalize(b);
    // Rounding can push the dot product slightly beyond 1, where acos() returns NaN. Almost equal
    // directions return early, because the sine in the divisor would approach 0.
    float angle = std::acos(std::clamp(glm::dot(a, b), -1.0f, 1.0f));
    if (angle < 1e-4f) return b;
    return (a * std::sin((1 - fraction) * angle) + b * std::sin(fraction * angle)) / std::sin(angle);
}

float Sign(float value) { return value < 0 ? -1.0f : 1.0f; }

// Returns the total angle by which a chain of joints bends to look at a target. `angle` is the angle between
// the head's initial direction and the target. Both angles are in degrees.
float BendAngle(const BendingSegment& segment, float angle) {
    // With a threshold of 10, a multiplier of 0.5 and a MaxAngleDifference of 30, an angle of 60
    // gives 50 * 0.5 = 25. The head may lag behind the target by 30 at most, so the bend is raised
    // to 30. MaxBendingAngle has the last word, even if the lag becomes larger.
    const float excess = std::max(0.0f, std::abs(angle) - segment.ThresholdAngleDifference);
    const float minBend = std::abs(angle) - segment.MaxAngleDifference;
    const float bend = std::max(excess * std::abs(segment.BendingMultiplier), minBend);
    return std::clamp(bend * Sign(angle) * Sign(segment.BendingMultiplier), -segment.MaxBendingAngle,
                      segment.MaxBendingAngle);
}

}  // namespace

float HeadLookAtController::AngleAroundAxis(glm::vec3 dirA, glm::vec3 dirB, glm::vec3 axis) {
    axis = glm::normalize(axis);
    // Removes the parts along the axis, so that only the rotation around it is measured. If
    // nothing remains of one direction, the angle is undefined and 0 is returned.
    dirA -= axis * glm::dot(dirA, axis);
    dirB -= axis * glm::dot(dirB, axis);
    float lengths = glm::length(dirA) * glm::length(dirB);
    if (lengths < 1e-8f) return 0;
    float angle = glm::degrees(std::acos(std::clamp(glm::dot(dirA, dirB) / lengths, -1.0f, 1.0f)));
    return glm::dot(axis, glm::cross(dirA, dirB)) < 0 ? -angle : angle;
}

void HeadLookAtController::OnFirstFrame() {
    if (!RootNode) RootNode = Object();
    for (BendingSegment& segment : Segments) SetUp(segment);
}

void HeadLookAtController::SetUp(BendingSegment& segment) const {
    // HeadLookVector and HeadUpVector are given in the space of RootNode. Converting them to the
    // parent's space lets the reference directions follow the body when it turns later.
    const glm::quat toParent = glm::inverse(ParentRotation(segment)) * RootNode->transform.Rotation();
    segment.DeferenceLookDir = toParent * glm::normalize(HeadLookVector);
    segment.ReferenceUpDir = toParent * glm::normalize(HeadUpVector);
    segment.DirUp = segment.ReferenceUpDir;

    segment.Chain.clear();
    segment.OrigRotations.clear();
    // Goes from the last joint up to the first, both included. Chain and OrigRotations share their
    // indices.
    for (auto joint = segment.LastTransform; joint; joint = joint->Parent()) {
        segment.Chain.push_back(joint);
        segment.OrigRotations.push_back(joint->transform.LocalRotation());
        if (joint == segment.FirstTransform) break;
    }
}

void HeadLookAtController::OnLateFrame() {
    if (engine::Time::Delta() == 0) return;
    for (BendingSegment& segment : Segments) {
        // After the target is lost, bending continues until the two angles add up to 0.5 degrees
        // or less, so the head returns smoothly instead of snapping back.
        const bool isBent = std::abs(segment.AngleH) + std::abs(segment.AngleV) > 0.5f;
        if (IsLookAtTarget || isBent) Bend(segment);
    }
}

// Without a target, both angles are 0, so the head returns to its initial direction.
HeadLookAtController::LookAngles HeadLookAtController::AnglesToTarget(const BendingSegment& segment) const {
    const glm::vec3 toTarget = LookAtTarget - segment.LastTransform->transform.Position();
    if (!IsLookAtTarget || glm::length(toTarget) <= 1e-4f) return {};

    const glm::vec3 up = segment.ReferenceUpDir;
    const glm::vec3 direction = glm::inverse(ParentRotation(segment)) * glm::normalize(toTarget);
    const glm::vec3 flatDirection = direction - up * glm::dot(direction, up);
    return {.horizontal = AngleAroundAxis(segment.DeferenceLookDir, direction, up),
            .vertical = AngleAroundAxis(flatDirection, direction, glm::cross(up, direction))};
}

// Bends the joints a little further towards the target.
void HeadLookAtController::Bend(BendingSegment& segment) const {
    // Starts from the stored pose and discards the animation. Without this, the bend is added to
    // whatever rotations the joints have now.
    if (OverrideAnimation)
        for (std::size_t i = 0; i < segment.Chain.size(); ++i)
            segment.Chain[i]->transform.SetLocalRotation(segment.OrigRotations[i]);

    const LookAngles target = AnglesToTarget(segment);
    // At 0.02 s per frame and a responsiveness of 5, a tenth of the remaining angle is covered:
    // from 0 towards 30, the first step is 3 degrees. The limit of 1 prevents overshooting in long
    // frames.
    const float bendFraction = std::min(1.0f, engine::Time::Delta() * segment.Responsiveness);
    segment.AngleH = glm::mix(segment.AngleH, BendAngle(segment, target.horizontal), bendFraction);
    segment.AngleV = glm::mix(segment.AngleV, BendAngle(segment, target.vertical), bendFraction);

    const glm::vec3 right = glm::cross(segment.ReferenceUpDir, segment.DeferenceLookDir);
    glm::vec3 lookDirection = glm::angleAxis(glm::radians(segment.AngleH), segment.ReferenceUpDir) *
                              glm::angleAxis(glm::radians(segment.AngleV), right) * segment.DeferenceLookDir;
    glm::vec3 up = segment.ReferenceUpDir;
    OrthoNormalize(lookDirection, up);
    const float upFraction = std::min(1.0f, engine::Time::Delta() * upSpeed);
    segment.DirUp = InterpolateDirection(segment.DirUp, up, upFraction);
    // Interpolation leaves DirUp slightly tilted against the new look direction, so it is made
    // perpendicular again before it is used for a rotation.
    OrthoNormalize(lookDirection, segment.DirUp);
    RotateJoints(segment, lookDirection);
}

// Rotates the head to `lookDirection`. Each joint contributes an equal part of the rotation.
void HeadLookAtController::RotateJoints(const BendingSegment& segment, glm::vec3 lookDirection) const {
    const glm::quat parent = ParentRotation(segment);
    const glm::quat initial = parent * LookRotation(segment.DeferenceLookDir, segment.ReferenceUpDir);
    glm::quat rotation = parent * LookRotation(lookDirection, segment.DirUp) * glm::inverse(initial);
    if (rotation.w < 0) rotation = -rotation;  // the same rotation, but the shorter way

    // Rotating a joint also carries along the joints below it, so the shares add up. With an
    // Effect of 1 and three joints, a rotation of 30 degrees is split into 10 for each, and the
    // last joint receives all 30. The chain must not be empty.
    const float fraction = Effect / static_cast<float>(segment.Chain.size());
    const glm::quat jointRotation = glm::slerp(glm::quat(1, 0, 0, 0), rotation, fraction);
    for (const auto& joint : segment.Chain)
        joint->transform.SetRotation(jointRotation * joint->transform.Rotation());
}

REGISTER_COMPONENT(HeadLookAtController)

}  // namespace game
