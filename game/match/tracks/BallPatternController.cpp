#include "game/match/tracks/BallPatternController.h"

#include <glm/geometric.hpp>

#include "engine/anim/Tween.h"
#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/session/MatchTurnData.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"

namespace game {

MatchBallController& BallPatternController::Ball() const {
    return *MatchManager().BallManager()->BallControllers.at(BallNumber);
}

bool BallPatternController::RunPattern() {
    if (!IsInitialize) Prepare();
    ElapsedTime += engine::Time::Delta();
    if (ElapsedTime < DelayInSeconds) return false;
    if (std::exchange(IsDelayStart, false)) StartMovement();
    CollisionWaitSetting();
    if (!UseAutoRotation && StartingRotation != glm::vec3(0)) {
        UpdateRotation += StartingRotation;
        Ball().ObjectParent()->transform.SetLocalEulerAngles(UpdateRotation);
    }
    // A pattern with a negative duration runs until another pattern starts or the scene ends.
    if (TimeInSeconds < 0 || ElapsedTime < TotalTime()) return false;
    if (UsePhysics) {
        EndPhysics();
        return true;
    }
    glm::vec3 position = Ball().ObjectParent()->transform.Position();
    return glm::distance(position, MovementPath.back()) <= BallWaitDistance || BallWaitTimeOutCount-- <= 0;
}

void BallPatternController::Prepare() {
    MatchManager().BallManager()->CurrentNumber = BallNumber;
    MatchBallController& ball = Ball();
    const auto& object = ball.ObjectParent();
    object->SetActive(true);
    engine::Tween::StopAll(object);
    glm::vec3 start =
        ThisStartingPosition + MatchManager().GridPositionOffset + glm::vec3(0, BallMinHeight, 0);
    BallWaitTimeOutCount = BallWaitDistanceTimeOut;
    IsDelayStart = true;

    MatchEffectPlaybackController::SkillMaster skill;
    if (auto* turn = MatchManager().CurrentTurn())
        skill.EffectNameSetUp(MatchManager().GetDuelSkill(true),
                              turn->SpecialMaster ? &*turn->SpecialMaster : nullptr);
    EffectController->Initialze(EffectDatas, nullptr, "ball", skill);
    MatchManager().BallEffectControllers.push_back(EffectController);

    UpdateRotation = glm::vec3(0);
    StartingRotation = UseCurrentRotation ? object->transform.EulerAngles() : ThisStartingRotation;
    MakePath(start);
    if (!UseAutoRotation && StartingRotation != glm::vec3(0))
        object->transform.SetLocalEulerAngles(StartingRotation);
    if (RunOnPlay) {  // hide the trail while the ball jumps to its starting position
        bool wasTrailVisible = ball.EffectEnabled();
        ball.HideTrail();
        object->transform.SetPosition(start);
        object->transform.SetEulerAngles(ThisStartingRotation);
        if (wasTrailVisible) ball.EffectController(true);
        ball.IsLocatorLink = false;
    }
    ball.IsRunOnPlay = RunOnPlay;
    ball.SetRotationEnabled(UseAutoRotation);
    if (IsBallEffectWaitSetting && IsBallEffect) ball.EffectWaitTime = BallEffectWaitTime;
    ball.EffectController(IsBallEffect);
    ball.StopSimulation();
    ElapsedTime = 0;
    IsInitialize = true;
}

void BallPatternController::MakePath(glm::vec3 start) {
    glm::vec3 current = Ball().ObjectParent()->transform.Position();
    glm::vec3 offset = MatchManager().GridPositionOffset;
    MovementPath = {UseCurrentPosition && !RunOnPlay ? current : start};
    for (const auto& waypoint : BasePathControllers) {
        if (RelativeCoordinates && waypoint.Position == glm::vec3(0)) continue;
        MovementPath.push_back(waypoint.Position + offset + (RelativeCoordinates ? current : glm::vec3(0)));
    }
    if (PassAction) MovementPath.push_back(ReceiverPosition());
}

glm::vec3 BallPatternController::ReceiverPosition() const {
    if (PassingBodyPositionType == BodyTargetType::Locator)
        if (auto receiver = MatchManager().GetTargetFootballer(PassingFootballerType))
            return receiver->CurrentBallLocator()->transform.Position();
    auto point = MatchManager().GetTargetTransform(PassingFootballerType, PassingBodyPositionType);
    return point ? point->transform.Position() : MovementPath.back();
}

void BallPatternController::StartMovement() {
    MatchBallController& ball = Ball();
    if (!UsePhysics) {
        if (MovementPath.size() > 1)
            engine::Tween::MoveAlong(
                ball.ObjectParent(), MovementPath,
                {.seconds = TimeInSeconds, .ease = MatchManager().GetEasingType(TweenEasingType, false)});
        return ball.StopSimulation();
    }
    bool wasTrailVisible = ball.EffectEnabled();
    ball.HideTrail();
    MatchManager().SetColliderActive(Physics.UseBound);
    ball.SetColliderEnabled(false);
    glm::vec3 velocity = BasePathControllers.empty() ? glm::vec3(0) : BasePathControllers[0].Position;
    ball.Launch(velocity * Physics.Magnification, Physics.UseGravity, Physics.DragValue);
    if (wasTrailVisible) ball.EffectController(true);
}

void BallPatternController::CollisionWaitSetting() {
    bool isWaiting =
        Physics.IsCollisionWait && (!Physics.UseBound || ElapsedTime < DelayInSeconds + ColliderWait);
    if (!isWaiting && !Ball().IsColliderEnabled()) Ball().SetColliderEnabled(true);
}

void BallPatternController::EndPhysics() {
    auto& transform = Ball().ObjectParent()->transform;
    Ball().StopSimulation();
    if (Physics.IsStopPosition)
        transform.SetPosition(Physics.StopPosition + MatchManager().GridPositionOffset);
    else
        Physics.StopPosition = transform.Position();
}

void BallPatternController::ResetPattern() {
    MatchManager().BallManager()->CurrentNumber = BallNumber;
    Ball().HideTrail();
    Ball().IsRunOnPlay = false;
    ElapsedTime = 0;
    BallWaitTimeOutCount = BallWaitDistanceTimeOut;
    IsInitialize = false;
}

void BallPatternController::MirrorSetting() {
    ThisStartingPosition = MatchMirror::Position(ThisStartingPosition);
    TargetTypeMirrorSettng(PassingFootballerType);
    if (UsePhysics)
        Physics.StopPosition = MatchMirror::Position(Physics.StopPosition);
    else
        ThisStartingRotation = MatchMirror::Rotation(ThisStartingRotation);
    for (auto& waypoint : BasePathControllers) waypoint.CommonMirrorSetting();
}

}  // namespace game
