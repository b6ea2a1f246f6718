#pragma once
#include <array>
#include <vector>

#include "engine/core/Component.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

// Animates the crowd of a stadium. The supporters of each club are divided into four groups, which jump at
// different times, depending on their mood. Flags wave all the time.
class StadiumCrowd : public engine::Component {
public:
    using Mood = MatchScenePlaybackManager::AudienceAnimatorType;
    // A looped animation. x: time in seconds; y: height in metres or angle in degrees.
    using Keyframes = std::vector<glm::vec2>;

    std::vector<Keyframes> Normal, Skill, Goal;  // jumps in each mood, one animation per group
    Keyframes Waving;                            // angle of the flags

    void SetMood(bool isHome, Mood mood) { moods[isHome] = mood; }

    void OnFirstFrame() override;
    void OnFrame() override;

private:
    struct Flag {
        engine::Ptr<engine::SceneObject> part;
        glm::vec3 axis;
        float timeOffset;  // in seconds; keeps flags from moving in unison
    };
    void FindFlags();

    // [0]: supporters of the away club, [1]: of the home club.
    std::array<Mood, 2> moods{};
    std::array<std::array<std::vector<engine::Ptr<engine::SceneObject>>, 4>, 2> groups;
    std::vector<Flag> flags;

    BOOST_DESCRIBE_CLASS(StadiumCrowd, (engine::Component), (Normal, Skill, Goal, Waving), (), ())
};

}  // namespace game
