#pragma once
#include <array>
#include <vector>

#include "engine/core/Component.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

// Moves the supporters of a stadium: four groups of each side hop at different moments, as their mood is, and
// flags wave.
class StadiumCrowd : public engine::Component {
public:
    using Mood = MatchScenePlaybackManager::AudienceAnimatorType;
    using Keys = std::vector<glm::vec2>;  // seconds and height, or degrees; over and over

    std::vector<Keys> Normal, Skill, Goal;  // one for each group
    Keys Waving;

    void SetMood(bool isHome, Mood mood) { moods[isHome] = mood; }

    void OnFirstFrame() override;
    void OnFrame() override;

private:
    struct Flag {
        engine::Ptr<engine::SceneObject> part;
        glm::vec3 axis;
        float later;  // than the others
    };
    void FindFlags();

    std::array<Mood, 2> moods{};
    std::array<std::array<std::vector<engine::Ptr<engine::SceneObject>>, 4>, 2> groups;
    std::vector<Flag> flags;

    BOOST_DESCRIBE_CLASS(StadiumCrowd, (engine::Component), (Normal, Skill, Goal, Waving), (), ())
};

}  // namespace game
