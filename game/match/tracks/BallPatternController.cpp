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
    if (TimeInSeconds < 0 || ElapsedTime < TotalTime()) return false;  // some only end when they are reset
    if (UsePhysics) {
        EndPhysics();
        return true;
    }
    glm::vec3 place = Ball().ObjectParent()->transform.Position();
    return glm::distance(place, MovementPath.back()) <= BallWaitDistance || BallWaitTimeOutCount-- <= 0;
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
        skill.EffectNameSetUp(MatchManager().SkillShown(true),
                              turn->SpecialMaster ? &*turn->SpecialMaster : nullptr);
    EffectController->Initialze(EffectDatas, nullptr, "ball", skill);
    MatchManager().BallEffectControllers.push_back(EffectController);

    UpdateRotation = glm::vec3(0);
    StartingRotation = UseCurrentRotation ? object->transform.EulerAngles() : ThisStartingRotation;
    MakePath(start);
    if (!UseAutoRotation && StartingRotation != glm::vec3(0))
        object->transform.SetLocalEulerAngles(StartingRotation);
    if (RunOnPlay) {  // its trail doesn't draw the jump
        bool shines = ball.EffectEnabled();
        ball.HideTrail();
        object->transform.SetPosition(start);
        object->transform.SetEulerAngles(ThisStartingRotation);
        if (shines) ball.EffectController(true);
        ball.IsLocatorLink = false;
    }
    ball.IsRunOnPlay = RunOnPlay;
    ball.SetRotationEnabled(UseAutoRotation);
    if (IsBallEffectWaitSetting && IsBallEffect) ball.EffectWaitTime = BallEffectWaitTime;
    ball.EffectController(IsBallEffect);
    ball.Hold();
    ElapsedTime = 0;
    IsInitialize = true;
}

void BallPatternController::MakePath(glm::vec3 start) {
    glm::vec3 now = Ball().ObjectParent()->transform.Position(), offset = MatchManager().GridPositionOffset;
    MovementPath = {UseCurrentPosition && !RunOnPlay ? now : start};
    for (const auto& place : BasePathControllers) {
        if (RelativeCoordinates && place.Position == glm::vec3(0)) continue;
        MovementPath.push_back(place.Position + offset + (RelativeCoordinates ? now : glm::vec3(0)));
    }
    if (PassAction) MovementPath.push_back(ReceiversPoint());
}

glm::vec3 BallPatternController::ReceiversPoint() const {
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
        return ball.Hold();
    }
    bool shines = ball.EffectEnabled();
    ball.HideTrail();
    MatchManager().SetIsCollider(Physics.UseBound);
    ball.SetColliderEnabled(false);
    glm::vec3 speed = BasePathControllers.empty() ? glm::vec3(0) : BasePathControllers[0].Position;
    ball.Fly(speed * Physics.Magnification, Physics.UseGravity, Physics.DragValue);
    if (shines) ball.EffectController(true);
}

void BallPatternController::CollisionWaitSetting() {
    bool waits =
        Physics.IsCollisionWait && (!Physics.UseBound || ElapsedTime < DelayInSeconds + ColliderWait);
    if (!waits && !Ball().IsColliderEnabled()) Ball().SetColliderEnabled(true);
}

void BallPatternController::EndPhysics() {
    auto& place = Ball().ObjectParent()->transform;
    Ball().Hold();
    if (Physics.IsStopPosition)
        place.SetPosition(Physics.StopPosition + MatchManager().GridPositionOffset);
    else
        Physics.StopPosition = place.Position();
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
    ThisStartingPosition = MatchMirror::Place(ThisStartingPosition);
    TargetTypeMirrorSettng(PassingFootballerType);
    if (UsePhysics)
        Physics.StopPosition = MatchMirror::Place(Physics.StopPosition);
    else
        ThisStartingRotation = MatchMirror::Turn(ThisStartingRotation);
    for (auto& place : BasePathControllers) place.CommonMirrorSetting();
}

}  // namespace game
