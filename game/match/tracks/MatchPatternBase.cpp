/*
 * Turns waypoints, goals and sideways directions into their counterparts for the other direction
 * of play. Waypoints go through MatchMirror, which asks the playback manager for the current scene
 * on each call, so that scene must be set first. The other helpers only swap two enum values.
 */
#include "game/match/tracks/MatchPatternBase.h"

#include <utility>

#include "game/match/playback/MatchSceneData.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {
namespace {

// Replaces `a` by `b`, and vice versa. Leaves all other values unchanged.
template <class Enum>
void ReplaceByOpposite(Enum& member, Enum a, Enum b) {
    // The else matters: with two separate ifs, a member equal to a would become b and then a
    // again.
    if (member == a)
        member = b;
    else if (member == b)
        member = a;
}

}  // namespace

bool MatchMirror::IsSpecial() {
    const auto& scene = MatchManager().CurrentSceneData;
    return scene && scene->UseSpecialSkillMirrorType;
}

glm::vec3 MatchMirror::Position(glm::vec3 position) {
    // For example, (3, 0, 10) becomes (3, 0, -10), or (-3, 0, -10) in a special scene.
    return {IsSpecial() ? -position.x : position.x, position.y, -position.z};
}

glm::vec3 MatchMirror::Rotation(glm::vec3 degrees) {
    return {degrees.x, MatchManager().GetMirrorAngleY(degrees, IsSpecial()), degrees.z};
}

void MatchPathBase::CommonMirrorSetting() {
    Position = MatchMirror::Position(Position);
    Rotation = MatchMirror::Rotation(Rotation);
}

void MatchPatternBase::TargetTypeMirrorSettng(DirectionTargetType& type) {
    ReplaceByOpposite(type, DirectionTargetType::Goal1, DirectionTargetType::Goal2);
}

void MatchPatternBase::FootballerLookAtDirectionMirrorSetting(FootballerLookAtDirection& direction) {
    ReplaceByOpposite(direction, FootballerLookAtDirection::Left, FootballerLookAtDirection::Right);
}

void MatchPatternBase::FootballerMovementDirectionMirrorSetting(FootballerMovementDirection& direction) {
    ReplaceByOpposite(direction, FootballerMovementDirection::Left, FootballerMovementDirection::Right);
}

}  // namespace game
