#include "engine/models/Motion.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {
namespace {

// A point in time within a motion: the index of the previous sample, and the interpolation factor to the next
// sample.
struct SamplePosition {
    std::size_t step;
    float fraction;

    SamplePosition(const Motion& motion, double time) {
        double steps = motion.length > 0 ? std::clamp(time / motion.length, 0.0, 1.0) * motion.steps : 0;
        step = static_cast<std::size_t>(std::min<double>(steps, motion.steps - 1));
        fraction = static_cast<float>(steps - static_cast<double>(step));
    }

    // Returns the interpolated rotation or position of a node. `count` is the number of nodes per sample.
    glm::quat Of(const std::vector<glm::quat>& rotations, std::size_t count, std::size_t node) const {
        const glm::quat* before = &rotations[step * count + node];
        return Nlerp(before[0], before[count], fraction);
    }
    glm::vec3 Of(const std::vector<glm::vec3>& positions, std::size_t count, std::size_t node) const {
        const glm::vec3* before = &positions[step * count + node];
        return before[0] + (before[count] - before[0]) * fraction;
    }
};

std::vector<int> MirrorIndices(const std::vector<std::string>& names) {
    std::vector<int> indices;
    for (std::string name : names) {
        if (name.ends_with("_r"))
            name.back() = 'l';
        else if (name.ends_with("_l"))
            name.back() = 'r';
        auto found = std::find(names.begin(), names.end(), name);
        indices.push_back(found == names.end() ? static_cast<int>(indices.size())
                                               : static_cast<int>(found - names.begin()));
    }
    return indices;
}

glm::quat Mirrored(const glm::quat& q) { return {q.w, q.x, -q.y, -q.z}; }
glm::vec3 Mirrored(const glm::vec3& v) { return {-v.x, v.y, v.z}; }

}  // namespace

void Rig::FindMirrorImages() {
    rotatedMirrorIndices = MirrorIndices(rotatedNodes);
    translatedMirrorIndices = MirrorIndices(translatedNodes);
}

// Nlerp is accurate enough for neighbouring samples, and much faster than slerp.
glm::quat Nlerp(const glm::quat& a, const glm::quat& b, float fraction) {
    float weightB = glm::dot(a, b) < 0 ? -fraction : fraction, weightA = 1 - fraction;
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
    SamplePosition samplePosition(*this, isLooped ? std::fmod(time, length) : time);
    std::size_t rotatedCount = rig->rotatedNodes.size(), translatedCount = rig->translatedNodes.size();
    pose.rotations.resize(rotatedCount);
    pose.positions.resize(translatedCount);
    for (std::size_t i = 0; i < rotatedCount; ++i) {
        glm::quat rotation = samplePosition.Of(rotations, rotatedCount, i);
        pose.rotations[isMirrored ? rig->rotatedMirrorIndices[i] : i] =
            isMirrored ? Mirrored(rotation) : rotation;
    }
    for (std::size_t i = 0; i < translatedCount; ++i) {
        glm::vec3 position = samplePosition.Of(positions, translatedCount, i);
        pose.positions[isMirrored ? rig->translatedMirrorIndices[i] : i] =
            isMirrored ? Mirrored(position) : position;
    }
}

Motion::RootMotion Motion::RootMotionWithinLoop(int rotatedNode, int translatedNode, double from,
                                                double to) const {
    SamplePosition start(*this, from), end(*this, to);
    RootMotion step;
    glm::quat inverseRotation(1, 0, 0, 0);
    if (rotatedNode >= 0) {
        inverseRotation = glm::conjugate(start.Of(rotations, rig->rotatedNodes.size(), rotatedNode));
        step.rotation = inverseRotation * end.Of(rotations, rig->rotatedNodes.size(), rotatedNode);
    }
    if (translatedNode >= 0)
        step.translation =
            inverseRotation * (end.Of(positions, rig->translatedNodes.size(), translatedNode) -
                               start.Of(positions, rig->translatedNodes.size(), translatedNode));
    return step;
}

// Calculates the movement separately for each loop and adds up the results, because the root node jumps back
// to its initial position whenever the motion starts again.
Motion::RootMotion Motion::RootMotionOf(int rotatedNode, int translatedNode, double from, double to,
                                        bool isMirrored) const {
    RootMotion total;
    double begin = isLooped ? std::floor(from / length) * length : 0;
    for (;;) {
        double end = isLooped ? std::min(to, begin + length) : to;
        RootMotion step = RootMotionWithinLoop(rotatedNode, translatedNode, from - begin, end - begin);
        total.translation += total.rotation * step.translation;
        total.rotation = total.rotation * step.rotation;
        if (end >= to) break;
        from = begin = begin + length;
    }
    return isMirrored ? RootMotion{Mirrored(total.translation), Mirrored(total.rotation)} : total;
}

std::size_t Motion::EventsBefore(double time) const {
    std::size_t number = 0;
    constexpr double rounding = 1e-4;
    while (TimeOfEvent(number) < time - rounding) ++number;
    return number;
}

double Motion::TimeOfEvent(std::size_t number) const {
    if (events.empty() || (!isLooped && number >= events.size()))
        return std::numeric_limits<double>::infinity();
    return static_cast<double>(number / events.size()) * length + EventAt(number).time;
}

}  // namespace engine
