/*
 * Moves supporters and flags by sampling looped keyframe curves. The first frame collects the
 * supporter groups and the flags; the frame updates then derive heights and angles from the engine
 * time alone. No playback position is stored, so a new animation type takes effect at the next
 * update, possibly in the middle of its curve. Groups of a side have separate curves, whereas
 * flags share one and differ by their time offset.
 */
#include "game/match/playback/StadiumCrowd.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/match/playback/StadiumParts.h"

namespace game {
namespace {

constexpr float stadiumProportion = 1.3f;  // length divided by width
constexpr float flagTimeOffset = 0.37f;    // seconds between the movements of consecutive flags

// Interpolates between the keyframes of a looped animation.
float ValueAt(const StadiumCrowd::Keyframes& keys, double time) {
    if (keys.empty()) return 0;
    const float duration = keys.back().x;
    // A curve of zero length holds its first value. This also keeps zero out of the modulo below.
    if (duration <= 0) return keys[0].y;

    const float now = static_cast<float>(std::fmod(time, duration));
    for (std::size_t i = 1; i < keys.size(); ++i) {
        const glm::vec2 previous = keys[i - 1], next = keys[i];
        // With keys (0, 0), (0.5, 0.4) and (1, 0), time 3.25 becomes 0.25, halfway to the second
        // key: 0.2.
        if (now <= next.x) return glm::mix(previous.y, next.y, (now - previous.x) / (next.x - previous.x));
    }
    return keys.back().y;
}

}  // namespace

void StadiumCrowd::OnFirstFrame() {
    StadiumParts parts;
    parts.Find(Object());
    // Away comes first because SetAnimationType uses `isHome` as the index.
    groups = {parts.Away.Audience, parts.Home.Audience};
    FindFlags();
}

// Finds the flags, which are the objects at the same position as a flagpole. Each flag swings from side
// to side, parallel to its grandstand.
void StadiumCrowd::FindFlags() {
    // All poles are collected first, as a flag can precede its pole in the hierarchy.
    std::vector<glm::vec3> polePositions;
    for (const auto& section : Object()->Children())
        for (const auto& part : section->Children())
            if (part->tag == "flag_pole") polePositions.push_back(part->transform.LocalPosition());

    for (const auto& section : Object()->Children())
        for (const auto& part : section->Children()) {
            const glm::vec3 position = part->transform.LocalPosition();
            const auto pole = std::find(polePositions.begin(), polePositions.end(), position);
            if (pole == polePositions.end()) continue;
            // At x = 50 the limit is 65: z = 70 counts as behind the goal, z = 60 doesn't.
            const bool isBehindGoal = std::abs(position.z) > std::abs(position.x) * stadiumProportion;
            flags.push_back(
                {.part = part,
                 .axis = isBehindGoal ? glm::vec3(0, 0, 1) : glm::vec3(1, 0, 0),
                 .timeOffset = static_cast<float>(pole - polePositions.begin()) * flagTimeOffset});
        }
}

const std::vector<StadiumCrowd::Keyframes>& StadiumCrowd::JumpsOf(AnimationType type) const {
    switch (type) {
        case AnimationType::Goal:
            return Goal;
        case AnimationType::Skill:
            return Skill;
        case AnimationType::Normal:
            break;
    }
    return Normal;
}

void StadiumCrowd::OnFrame() {
    const double now = engine::Time::Now();
    for (int side : {0, 1}) {
        const std::vector<Keyframes>& jumps = JumpsOf(animationTypes[side]);
        // If there are fewer curves than groups, the remaining groups keep their last height.
        const std::size_t groupCount = std::min(groups[side].size(), jumps.size());
        for (std::size_t group = 0; group < groupCount; ++group) {
            const float height = ValueAt(jumps[group], now);
            // Also resets x and z to 0 relative to the parent.
            for (const auto& supporters : groups[side][group])
                supporters->transform.SetLocalPosition({0, height, 0});
        }
    }

    for (const Flag& flag : flags) {
        const float angle = glm::radians(ValueAt(Waving, now + flag.timeOffset));
        flag.part->transform.SetLocalRotation(glm::angleAxis(angle, flag.axis));
    }
}

REGISTER_COMPONENT(StadiumCrowd)

}  // namespace game
