#include "game/match/tracks/MatchFootballerController.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/draw/MeshRenderer.h"
#include "game/core/Debug.h"
#include "game/core/SaveDataUtility.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/tracks/HeadLookAtController.h"
#include "game/match/tracks/MatchBallController.h"

namespace game {

using engine::Ptr;
using engine::SceneObject;

namespace {

constexpr glm::vec3 keeperPosition(0, 0, 34);
constexpr float maxBend = 70;  // maximum total bend of chest, neck and head, in degrees

// Names of the joints in a footballer's skeleton.
constexpr const char* ballJoint = "ball";
constexpr std::pair<BodyTargetType, const char*> joints[] = {
    {BodyTargetType::Body, "hips"},    {BodyTargetType::Head, "head"},   {BodyTargetType::Chest, "chest"},
    {BodyTargetType::LegL, "shin_l"},  {BodyTargetType::LegR, "shin_r"}, {BodyTargetType::HandL, "hand_l"},
    {BodyTargetType::HandR, "hand_r"}, {BodyTargetType::Foot, "root"},   {BodyTargetType::Locator, ballJoint},
};

const Ptr<MatchBallController>& Ball() { return MatchManager().BallController; }

// Returns the angle between the footballer's body and his movement, in degrees.
float YawOffsetOf(FootballerMovementDirection movement) {
    switch (movement) {
        case FootballerMovementDirection::Back:
            return 180;
        case FootballerMovementDirection::Left:
            return 90;
        case FootballerMovementDirection::Right:
            return -90;
        default:
            return 0;
    }
}

}  // namespace

void MatchFootballerController::Initialize(const MatchFootballerInfo& info) {
    Info = info;
    animator = Get<engine::Animator>();
    ListenTo(*animator);
    FindBody();
    const bool usesSimpleShadow = SaveDataUtility::GetInt(SaveDataUtility::KeyShadow) == 0;
    if (usesSimpleShadow)
        AddShadow();
    else
        Get<engine::MeshRenderer>()->CastsShadow = true;
    PatternInitialize(false);
}

void MatchFootballerController::FindBody() {
    for (const auto& [target, name] : joints) BodyTransforms[target] = Object()->Find(name);

    head = Object()->AddComponent<HeadLookAtController>();
    BendingSegment segment;
    segment.FirstTransform = BodyTransforms[BodyTargetType::Chest];
    segment.LastTransform = BodyTransforms[BodyTargetType::Head];
    segment.MaxBendingAngle = maxBend;
    head->Segments = {segment};
}

void MatchFootballerController::AddShadow() {
    shadow = engine::Instantiate(ShadowDataPath, Object());
    if (shadow) shadow->layer = Object()->layer;
}

void MatchFootballerController::ListenTo(engine::Animator& source) {
    source.OnEvent.Add({this, &MatchFootballerController::OnMotionEvent});
}

void MatchFootballerController::OnMotionEvent(std::string name, std::string text) {
    if (name == "ball_in") BallInEvent(text);
    if (name == "ball_out") BallOutEvent(text);
}

void MatchFootballerController::OnDestroyed() {
    engine::Destroy(shadow);
    if (ballOnlyAnimator) engine::Destroy(ballOnlyAnimator->Object());
}

void MatchFootballerController::PatternInitialize(bool isPatternEanabled) {
    IsOutBallPattern = false;
    SetIsModelVisible(isPatternEanabled);
    if (shadow) shadow->SetActive(isPatternEanabled);
}

// Shows a goalkeeper who has no movements in the scene. He stands in his own goal, facing the pitch.
void MatchFootballerController::GoalKeeperPatternInitialize(bool isOffenseTeam) {
    if (isShown) return;
    SetIsModelVisible(true);
    animator->Trigger("Reset");
    transform().SetPosition(isOffenseTeam ? -keeperPosition : keeperPosition);
    transform().SetEulerAngles({0, isOffenseTeam ? 0 : 180, 0});
}

// Shows or hides the footballer. Hidden footballers aren't animated.
void MatchFootballerController::SetIsModelVisible(bool value) {
    if (isShown == value) return;
    isShown = value;
    Get<engine::MeshRenderer>()->SetEnabled(value);
    animator->SetEnabled(value);
    head->SetEnabled(value);
}

void MatchFootballerController::PatternUpdate() {
    if (!shadow) return;
    glm::vec3 body = BodyTransforms[BodyTargetType::Body]->transform.Position();
    shadow->transform.SetPosition({body.x, shadow->transform.Position().y, body.z});
}

void MatchFootballerController::SimpleShadowOff() {
    if (shadow) shadow->SetActive(false);
}

float MatchFootballerController::DistanceToDestination() const {
    return glm::distance(transform().Position(), MoveDestination);
}

bool MatchFootballerController::IsAtDestination() const {
    // At low frame rates, the footballer moves further in each frame.
    const float frameCount = std::max(1.0f, engine::Time::Delta() / OneFrameMillisec);
    return DistanceToDestination() < frameCount * ToDestinationDistanceConstant;
}

void MatchFootballerController::RotateTo_TargetPosition(glm::vec3 target, float speed,
                                                        FootballerMovementDirection movementDirection) {
    const glm::vec3 displacement = target - transform().Position();
    if (glm::length(displacement) <= 1e-4f) return;
    const glm::quat rotation = glm::quatLookAtLH(glm::normalize(displacement), glm::vec3(0, 1, 0));
    RotateTo(rotation, speed, movementDirection);
}

void MatchFootballerController::RotateTo_TargetRotation(glm::vec3 degrees, float speed,
                                                        FootballerMovementDirection movementDirection) {
    RotateTo(engine::FromEulerAngles(degrees), speed, movementDirection);
}

void MatchFootballerController::RotateTo(glm::quat rotation, float speed,
                                         FootballerMovementDirection movementDirection) {
    if (movementDirection != FootballerMovementDirection::None) {
        const float yaw = engine::ToEulerAngles(rotation).y + YawOffsetOf(movementDirection);
        rotation = engine::FromEulerAngles({0, yaw, 0});
    }
    const float fraction = std::min(1.0f, engine::Time::Delta() * speed);
    transform().SetRotation(glm::slerp(transform().Rotation(), rotation, fraction));
}

void MatchFootballerController::SetIsHeadLookAt(bool value) { head->IsLookAtTarget = value; }
void MatchFootballerController::SetHeadLookAtTarget(glm::vec3 target) { head->LookAtTarget = target; }

// Returns the joint that the ball follows while the footballer has it.
Ptr<SceneObject> MatchFootballerController::CurrentBallLocator() {
    if (!IsBallOnlyLocaterLink) return BodyTransforms[BodyTargetType::Locator];
    return BallOnlyAnimator()->Object()->Find(ballJoint);
}

// Returns the animator that moves the ball independently of the footballer's skeleton. Created on first use,
// because few scenes need it.
const Ptr<engine::Animator>& MatchFootballerController::BallOnlyAnimator() {
    if (ballOnlyAnimator) return ballOnlyAnimator;
    ballOnlyAnimator = engine::Instantiate<engine::Animator>(LocaterDataPath, Object());
    ballOnlyAnimator->Motions = animator->Motions;
    ListenTo(*ballOnlyAnimator);
    return ballOnlyAnimator;
}

// Called when the footballer receives the ball. From then on, the ball moves with him.
void MatchFootballerController::BallInEvent(const std::string& triggerID) {
    if (!isShown) return;
    CurrentBallEventName = triggerID;
    if (IsOutBallPattern || !Ball()) return;

    MatchBallController& ball = *Ball();
    if (HasBallInPattern || IsBallOnlyLocaterLink) {
        ball.BallLocator = CurrentBallLocator();
        ball.IsLocatorLink = true;
    }
    // Physics moves the ball from the next frame on, so later events must not attach it to the footballer
    // again.
    if (ball.IsOnceLocatorLink) IsOutBallPattern = true;
}

// Called when the footballer releases the ball. `triggerID` must be the same as in the last call to
// BallInEvent; otherwise, the call is ignored.
void MatchFootballerController::BallOutEvent(const std::string& triggerID) {
    if (!isShown) return;
    if (triggerID != CurrentBallEventName) {
        Debug::LogWarning(">違うイベントのInトリガーから入ってます。 ", triggerID, " OUT ", Object()->name);
        return;
    }
    if (!IsBallOutLocaterLinkOff || !Ball()) return;

    MatchBallController& ball = *Ball();
    if (HasBallInPattern || IsFootballerBallLocaterLink || IsBallOnlyLocaterLink) {
        ball.Follow();  // update the ball's position before releasing it
        ball.IsLocatorLink = false;
    }

    if (IsOutBallPattern || BallOutPatternID <= 0) return;
    IsOutBallPattern = true;
    ball.StartPattern(BallOutPatternID - 1);
}

REGISTER_COMPONENT(MatchFootballerController)

}  // namespace game
