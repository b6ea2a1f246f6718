#pragma once
#include <glm/gtc/quaternion.hpp>
#include <map>
#include <string>

#include "engine/anim/Animator.h"
#include "game/match/playback/MatchFootballerInfo.h"
#include "game/match/tracks/TrackTypes.h"

namespace game {

class HeadLookAtController;

// Controls the 3D model of a footballer on the stage. The tracks of a scene place, rotate and move him.
// Animation events signal when he receives and releases the ball. He is hidden until a scene shows him.
class MatchFootballerController : public engine::Component {
public:
    static constexpr float ToDestinationDistanceConstant = 0.2f;
    static constexpr float OneFrameMillisec = 0.033f;  // in seconds, despite its name
    static constexpr const char* ShadowDataPath = "FootBaller/shadow/shadow_1";
    static constexpr const char* LocaterDataPath = "FootBaller/Prefab/BallLocatorPrefab";

    void Initialize(const MatchFootballerInfo& info);

    MatchFootballerInfo Info;
    std::map<BodyTargetType, engine::Ptr<engine::SceneObject>> BodyTransforms;

    // Settings of the footballer's current pattern, which is one step of his movement in the scene
    glm::vec3 MoveDestination{0};
    // 1-based number of the ball pattern that starts when the footballer releases the ball; 0: none.
    int BallOutPatternID = 0;
    bool HasBallInPattern = false;             // the footballer receives the ball during this movement
    bool IsFootballerBallLocaterLink = false;  // the ball follows a joint of the footballer's skeleton
    bool IsBallOnlyLocaterLink = false;        // the ball follows a joint of a separate skeleton
    bool IsBallOutLocaterLinkOff = false;      // the footballer releases the ball during this movement
    bool IsOutBallPattern = false;             // the footballer has released the ball

    // Prepares the footballer for a scene. Shows him only if he has movements in it.
    void PatternInitialize(bool isPatternEanabled);
    void GoalKeeperPatternInitialize(bool isOffenseTeam);

    bool IsModelVisible() const { return isShown; }
    void SetIsModelVisible(bool value);
    void PatternUpdate();  // moves the blob shadow below the footballer; called in every frame
    void SimpleShadowOff();

    const engine::Ptr<engine::Animator>& SelfAnimator() const { return animator; }
    const engine::Ptr<engine::Animator>& BallOnlyAnimator();
    engine::Ptr<engine::SceneObject> CurrentBallLocator();

    bool IsAtDestination() const;
    float DistanceToDestination() const;
    // Turn the footballer gradually. `movementDirection` determines which side of his body faces the target:
    // with Back, for example, he can run backwards to it.
    void RotateTo_TargetPosition(glm::vec3 target, float speed,
                                 FootballerMovementDirection movementDirection);
    void RotateTo_TargetRotation(glm::vec3 degrees, float speed,
                                 FootballerMovementDirection movementDirection);

    void SetIsHeadLookAt(bool value);  // turns the head towards the target, or lets it return
    void SetHeadLookAtTarget(glm::vec3 target);

    void BallInEvent(const std::string& triggerID);
    void BallOutEvent(const std::string& triggerID);

    void OnDestroyed() override;

private:
    void FindBody();
    void AddShadow();
    void ListenTo(engine::Animator& source);
    void OnMotionEvent(std::string name, std::string text);
    void RotateTo(glm::quat rotation, float speed, FootballerMovementDirection movementDirection);

    engine::Ptr<engine::Animator> animator, ballOnlyAnimator;
    engine::Ptr<HeadLookAtController> head;
    engine::Ptr<engine::SceneObject> shadow;
    std::string CurrentBallEventName;
    bool isShown = true;

    BOOST_DESCRIBE_CLASS(MatchFootballerController, (engine::Component), (), (), ())
};

}  // namespace game
