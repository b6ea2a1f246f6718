#include "engine/models/Motion.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {
namespace {

// A point in time within a motion, between two samples.
struct SamplePosition {
    std::size_t previousSample;
    float fraction;  // interpolation factor to the next sample

    SamplePosition(const Motion& motion, double time) {
        const double progress = motion.length > 0 ? std::clamp(time / motion.length, 0.0, 1.0) : 0;
        const double position = progress * motion.stepCount;
        previousSample = static_cast<std::size_t>(std::min<double>(position, motion.stepCount - 1));
        fraction = static_cast<float>(position - static_cast<double>(previousSample));
    }

    // Returns the interpolated rotation or position of a node. Each sample consists of `nodeCount` elements.
    glm::quat Interpolate(const std::vector<glm::quat>& rotations, std::size_t nodeCount,
                          std::size_t node) const {
        const std::size_t i = previousSample * nodeCount + node;
        return Nlerp(rotations[i], rotations[i + nodeCount], fraction);
    }
    glm::vec3 Interpolate(const std::vector<glm::vec3>& positions, std::size_t nodeCount,
                          std::size_t node) const {
        const std::size_t i = previousSample * nodeCount + node;
        return positions[i] + (positions[i + nodeCount] - positions[i]) * fraction;
    }
};

// Returns the name of the node on the other side of the body, such as "hand_l" for "hand_r".
std::string MirroredName(std::string name) {
    if (name.ends_with("_r"))
        name.back() = 'l';
    else if (name.ends_with("_l"))
        name.back() = 'r';
    return name;
}

// Returns the index of each node's mirror image, or the node's own index if it has none.
std::vector<int> MirrorIndices(const std::vector<std::string>& names) {
    std::vector<int> indices;
    for (int i = 0; i < static_cast<int>(names.size()); ++i) {
        const auto found = std::find(names.begin(), names.end(), MirroredName(names[i]));
        indices.push_back(found == names.end() ? i : static_cast<int>(found - names.begin()));
    }
    return indices;
}

glm::quat Mirrored(const glm::quat& q) { return {q.w, q.x, -q.y, -q.z}; }
glm::vec3 Mirrored(const glm::vec3& v) { return {-v.x, v.y, v.z}; }

// Computes the rotations or positions of all nodes. If the motion is mirrored, each node gets the mirrored
// value of its mirror image.
template <class T>
void SampleNodes(const SamplePosition& position, const std::vector<T>& samples, bool isMirrored,
                 const std::vector<int>& mirrorIndices, std::vector<T>& values) {
    for (std::size_t node = 0; node < values.size(); ++node) {
        const T value = position.Interpolate(samples, values.size(), node);
        if (isMirrored)
            values[mirrorIndices[node]] = Mirrored(value);
        else
            values[node] = value;
    }
}

}  // namespace

void Rig::FindMirrorImages() {
    rotatedMirrorIndices = MirrorIndices(rotatedNodes);
    translatedMirrorIndices = MirrorIndices(translatedNodes);
}

// Nlerp is accurate enough for neighbouring samples, and much faster than slerp.
glm::quat Nlerp(const glm::quat& a, const glm::quat& b, float fraction) {
    const float weightA = 1 - fraction;
    const float weightB = glm::dot(a, b) < 0 ? -fraction : fraction;
    glm::quat sum(a.w * weightA + b.w * weightB, a.x * weightA + b.x * weightB, a.y * weightA + b.y * weightB,
                  a.z * weightA + b.z * weightB);
    float scale = 1 / std::sqrt(glm::dot(sum, sum));
    return {sum.w * scale, sum.x * scale, sum.y * scale, sum.z * scale};
}

void Pose::Blend(const Pose& other, float fraction) {
    for (std::size_t i = 0; i < rotations.size(); ++i)
        rotations[i] = Nlerp(rotations[i], other.rotations[i], fraction);
    for (std::size_t i = 0; i < positions.size(); ++i)
        positions[i] += (other.positions[i] - positions[i]) * fraction;
}

void Motion::Sample(double time, bool isMirrored, Pose& pose) const {
    const SamplePosition position(*this, isLooped ? std::fmod(time, length) : time);
    pose.rotations.resize(rig->rotatedNodes.size());
    pose.positions.resize(rig->translatedNodes.size());
    SampleNodes(position, rotations, isMirrored, rig->rotatedMirrorIndices, pose.rotations);
    SampleNodes(position, positions, isMirrored, rig->translatedMirrorIndices, pose.positions);
}

Motion::RootMotion Motion::RootMotionWithinLoop(int rotatedNode, int translatedNode, double from,
                                                double to) const {
    const SamplePosition start(*this, from), end(*this, to);
    const std::size_t rotatedCount = rig->rotatedNodes.size(), translatedCount = rig->translatedNodes.size();
    RootMotion movement;
    glm::quat inverseStartRotation(1, 0, 0, 0);
    if (rotatedNode >= 0) {
        inverseStartRotation = glm::conjugate(start.Interpolate(rotations, rotatedCount, rotatedNode));
        movement.rotation = inverseStartRotation * end.Interpolate(rotations, rotatedCount, rotatedNode);
    }
    if (translatedNode >= 0) {
        const glm::vec3 startPosition = start.Interpolate(positions, translatedCount, translatedNode);
        const glm::vec3 endPosition = end.Interpolate(positions, translatedCount, translatedNode);
        movement.translation = inverseStartRotation * (endPosition - startPosition);
    }
    return movement;
}

// Calculates the movement separately for each loop and adds up the results, because the root node jumps back
// to its initial position whenever the motion starts again.
Motion::RootMotion Motion::RootMotionOf(int rotatedNode, int translatedNode, double from, double to,
                                        bool isMirrored) const {
    RootMotion total;
    double start = from, end = to;
    double loopStart = isLooped ? std::floor(from / length) * length : 0;
    do {
        end = isLooped ? std::min(to, loopStart + length) : to;
        const RootMotion movement =
            RootMotionWithinLoop(rotatedNode, translatedNode, start - loopStart, end - loopStart);
        total.translation += total.rotation * movement.translation;
        total.rotation = total.rotation * movement.rotation;
        loopStart += length;
        start = loopStart;
    } while (end < to);

    if (isMirrored) return {Mirrored(total.translation), Mirrored(total.rotation)};
    return total;
}

std::size_t Motion::EventCountBefore(double time) const {
    constexpr double roundingTolerance = 1e-4;
    std::size_t count = 0;
    while (TimeOfEvent(count) < time - roundingTolerance) ++count;
    return count;
}

double Motion::TimeOfEvent(std::size_t number) const {
    if (events.empty() || (!isLooped && number >= events.size()))
        return std::numeric_limits<double>::infinity();
    return static_cast<double>(number / events.size()) * length + EventAt(number).time;
}

}  // namespace engine
