#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/match/tracks/MatchBallController.h"

namespace game {

// Manages the balls on the stage: one in a match, eleven in the gacha animation and in the scene editor.
// One of them is the current ball.
class MatchBallManager : public engine::Component {
public:
    static constexpr const char* BallTemplatePath = "Ball/Prefab/BallPrefab";
    static constexpr int GachaBallCount = 11;

    std::vector<engine::Ptr<MatchBallController>> BallControllers;
    int CurrentNumber = 0;      // index of the current ball
    bool IsBallCreate = false;  // CreateBall has finished

    engine::Routine CreateBall(bool isMatch);
    void Initialize();
    engine::Ptr<MatchBallController> GetCurrentController() const;
    engine::Ptr<engine::SceneObject> GetCurrentTransform() const;  // returns the object of the current ball
    void SceneStartInitialze();
    void SetBallPlaybackController(const engine::Ptr<BallScenePlaybackController>& track);
    void StartPattern(int index);
    void Stop();  // hides the trails of all balls
    // Stops the movements of all balls. With `runOnPlayStop`, footballers can take the balls again.
    void StopTweens(bool runOnPlayStop);

    // Select the visual effect that trails behind the balls. It is the same for all balls.
    bool IsEffectKey(const std::string& key) const;
    void EffectAdd(const std::string& key);       // makes IsEffectKey return true before the trail is created
    void SetTrailEffect(const std::string& key);  // creates the trail; its prefab must already be loaded
    void ChangeTrailEffect(const std::optional<std::string>& key = std::nullopt);

    BOOST_DESCRIBE_CLASS(MatchBallManager, (engine::Component), (), (), ())
};

}  // namespace game
