#pragma once
#include <array>
#include <vector>

#include "engine/core/Component.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

// Animates the crowd of a stadium. The supporters of each club are divided into four groups, which jump at
// different times. Flags wave all the time.
class StadiumCrowd : public engine::Component {
public:
    using AnimationType = MatchScenePlaybackManager::AudienceAnimatorType;
    // Keyframes of a looped animation. x: time in seconds; y: height in metres or angle in degrees.
    using Keyframes = std::vector<glm::vec2>;

    // Jump animations for normal play, skills and goals: one for each group of supporters.
    std::vector<Keyframes> Normal, Skill, Goal;
    Keyframes Waving;  // swing animation of the flags

    void SetAnimationType(bool isHome, AnimationType type) { animationTypes[isHome] = type; }

    void OnFirstFrame() override;
    void OnFrame() override;

private:
    struct Flag {
        engine::Ptr<engine::SceneObject> part;
        glm::vec3 axis;
        float timeOffset;  // in seconds; keeps flags from moving in unison
    };
    void FindFlags();
    const std::vector<Keyframes>& JumpsOf(AnimationType type) const;

    // [0]: supporters of the away club, [1]: of the home club.
    std::array<AnimationType, 2> animationTypes{};
    std::array<std::array<std::vector<engine::Ptr<engine::SceneObject>>, 4>, 2> groups;
    std::vector<Flag> flags;

    BOOST_DESCRIBE_CLASS(StadiumCrowd, (engine::Component), (Normal, Skill, Goal, Waving), (), ())
};

}  // namespace game
