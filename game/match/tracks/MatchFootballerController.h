#pragma once
#include <glm/gtc/quaternion.hpp>
#include <map>
#include <string>

#include "engine/anim/Animator.h"
#include "game/match/playback/MatchFootballerInfo.h"
#include "game/match/tracks/TrackTypes.h"

namespace game {

class HeadLookAtController;

// A footballer on the stage: stands on his figure, with all that a scene needs of it. Tracks place, turn and
// move him; his motions tell when he gets the ball and when he plays it away. Hidden until a scene shows him.
class MatchFootballerController : public engine::Component {
public:
    static constexpr float ToDestinationDistanceConstant = 0.2f;
    static constexpr float OneFrameMillisec = 0.033f;
    static constexpr const char* ShadowDataPath = "FootBaller/shadow/shadow_1";
    static constexpr const char* LocaterDataPath = "FootBaller/Prefab/BallLocatorPrefab";

    void Initialize(const MatchFootballerInfo& info);

    MatchFootballerInfo Info;
    std::map<BodyTargetType, engine::Ptr<engine::SceneObject>> BodyTransforms;

    // As the running pattern says.
    glm::vec3 MoveDestination{0};
    int BallOutPatternID = 0;                  // what the ball does when he plays it, from 1
    bool HasBallInPattern = false;             // he gets it
    bool IsFootballerBallLocaterLink = false;  // it lies where his motion wants it
    bool IsBallOnlyLocaterLink = false;        // or where a motion of its own does
    bool IsBallOutLocaterLinkOff = false;      // he plays it away
    bool IsOutBallPattern = false;             // and has done so

    void PatternInitialize(bool isPatternEanabled);
    void GoalKeeperPatternInitialize(bool isOffenseTeam);

    bool IsModelVisible() const { return isShown; }
    void SetIsModelVisible(bool value);
    void PatternUpdate();  // keeps his simple shadow below him
    void SimpleShadowOff();

    const engine::Ptr<engine::Animator>& SelfAnimator() const { return animator; }
    const engine::Ptr<engine::Animator>& BallOnlyAnimator();
    engine::Ptr<engine::SceneObject> CurrentBallLocator();

    bool IsAtDestination() const;
    float DistanceToDestination() const;
    // Which way he faces while he moves there: `Left` for who moves to his left.
    void RotateTo_TargetPosition(glm::vec3 target, float speed, FootballerMovementDirection moves);
    void RotateTo_TargetRotation(glm::vec3 degrees, float speed, FootballerMovementDirection moves);

    void SetIsHeadLookAt(bool value);
    void SetHeadLookAtTarget(glm::vec3 target);

    void BallInEvent(const std::string& triggerID);
    void BallOutEvent(const std::string& triggerID);

    void OnDestroyed() override;

private:
    void FindBody();
    void AddShadow();
    void Listen(engine::Animator& to);
    void OnMotionEvent(std::string name, std::string text);
    void RotateTo(glm::quat rotation, float speed, FootballerMovementDirection moves);

    engine::Ptr<engine::Animator> animator, ballOnlyAnimator;
    engine::Ptr<HeadLookAtController> head;
    engine::Ptr<engine::SceneObject> shadow;
    std::string CurrentBallEventName;
    bool isShown = true;

    BOOST_DESCRIBE_CLASS(MatchFootballerController, (engine::Component), (), (), ())
};

}  // namespace game
