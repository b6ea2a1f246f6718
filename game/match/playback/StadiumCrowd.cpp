#include "game/match/playback/StadiumCrowd.h"

#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/match/playback/StadiumParts.h"

namespace game {
namespace {

float ValueAt(const StadiumCrowd::Keyframes& keys, double time) {
    if (keys.empty() || keys.back().x <= 0) return keys.empty() ? 0 : keys[0].y;
    float now = static_cast<float>(std::fmod(time, keys.back().x));
    for (std::size_t i = 1; i < keys.size(); ++i)
        if (now <= keys[i].x)
            return glm::mix(keys[i - 1].y, keys[i].y, (now - keys[i - 1].x) / (keys[i].x - keys[i - 1].x));
    return keys.back().y;
}

}  // namespace

void StadiumCrowd::OnFirstFrame() {
    StadiumParts parts;
    parts.Find(Object());
    groups = {parts.Away.Audience, parts.Home.Audience};
    FindFlags();
}

// Finds the flags, which are the objects at the same position as a flagpole. Each flag swings from side
// to side, parallel to its grandstand.
void StadiumCrowd::FindFlags() {
    std::vector<glm::vec3> polePositions;
    for (const auto& part : Object()->Children())
        for (const auto& each : part->Children())
            if (each->tag == "flag_pole") polePositions.push_back(each->transform.LocalPosition());
    for (const auto& part : Object()->Children())
        for (const auto& each : part->Children())
            for (std::size_t i = 0; i < polePositions.size(); ++i) {
                glm::vec3 position = each->transform.LocalPosition();
                if (position != polePositions[i]) continue;
                bool isBehindGoal = std::abs(position.z) > std::abs(position.x) * 1.3f;
                flags.push_back({each, isBehindGoal ? glm::vec3(0, 0, 1) : glm::vec3(1, 0, 0),
                                 static_cast<float>(i) * 0.37f});
                break;
            }
}

void StadiumCrowd::OnFrame() {
    double now = engine::Time::Now();
    for (int side : {0, 1}) {
        const auto& keys = animationTypes[side] == AnimationType::Goal    ? Goal
                           : animationTypes[side] == AnimationType::Skill ? Skill
                                                                          : Normal;
        for (std::size_t group = 0; group < groups[side].size() && group < keys.size(); ++group)
            for (const auto& supporters : groups[side][group])
                supporters->transform.SetLocalPosition({0, ValueAt(keys[group], now), 0});
    }
    for (const Flag& flag : flags)
        flag.part->transform.SetLocalRotation(
            glm::angleAxis(glm::radians(ValueAt(Waving, now + flag.timeOffset)), flag.axis));
}

REGISTER_COMPONENT(StadiumCrowd)

}  // namespace game
