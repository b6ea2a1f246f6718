#include "game/match/tracks/FootballerPatternController.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/core/Time.h"
#include "game/core/EnumNames.h"
#include "game/core/SaveDataUtility.h"
#include "game/match/playback/MatchSceneData.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/session/MatchTurnData.h"
#include "game/match/tracks/FootballerScenePlaybackController.h"
#include "game/match/tracks/MatchArmController.h"
#include "game/match/tracks/MatchBallController.h"
#include "game/match/tracks/MatchFootballerController.h"

namespace game {

using engine::Animator;
using engine::Ptr;

namespace {

// Returns false while the ball moves independently of the footballers, so none of them can take it.
bool CanMoveBall() {
    const auto& scene = MatchManager().CurrentSceneData;
    return MatchManager().BallController && !MatchManager().BallController->IsRunOnPlay &&
           !(scene && scene->IsCombinedScene);
}

}  // namespace

bool FootballerPatternController::RunPattern(FootballerScenePlaybackController& track) {
    if (!IsInitialize) Initialize(track);
    Actor& actor = *RunFootballerController;
    actor.PatternUpdate();
    ElapsedTime += engine::Time::Delta();
    if (ElapsedTime < DelayInSeconds) return false;
    Ptr<Animator> animator = ActiveAnimator(actor);
    if (!std::exchange(IsInitializeAnimation, true)) StartMotion(actor, *animator);
    animator->Speed = StartingSpeed;
    animator->Mirror = StartingMirror;
    HideOutside(actor);
    if (IsMotionTime && ElapsedTime >= MotionTime) actor.SelfAnimator()->TimeScale = 0;
    if (IsMoveDelay && ElapsedTime > DelayInSeconds + MoveDelayInSeconds) {
        IsMoveDelay = false;
        StartPath(actor);
        return false;
    }
    if (UseBounceback) Bounceback(actor);
    if (UseLookAt) LookAt(actor);
    if (IsOnPath()) {
        FollowPath(actor);
    } else {
        if (UseCurrentPosition && !UseCurrentRotation && !track.IsGoalKeeper)
            actor.RotateTo_TargetRotation(ThisStartingRotation, RotationUpdateSpeed, MovementDirection);
        if (TimeInSeconds <= 0) {
            if (!actor.SelfAnimator()->IsFinished()) return false;
            EndProcessing();
            return true;
        }
    }
    if (!HasEnded(actor)) return false;
    EndProcessing();
    return true;
}

void FootballerPatternController::Initialize(FootballerScenePlaybackController& track) {
    if (!RunFootballerController)
        RunFootballerController = MatchManager().FootballerControllers.at(track.FootballerModelIndex);
    Actor& actor = *RunFootballerController;
    engine::Tween::StopAll(actor.Object());

    glm::vec3 offset = MatchManager().GridPositionOffset, current = actor.transform().Position();
    MovementPath = {UseCurrentPosition ? current : ThisStartingPosition + offset};
    for (const auto& waypoint : BasePathControllers)
        MovementPath.push_back(waypoint.Position + offset + (RelativeCoordinates ? current : glm::vec3(0)));
    StartEffects(track);
    if (!UseCurrentPosition) actor.transform().SetPosition(ThisStartingPosition + offset);
    if (!UseCurrentRotation) actor.transform().SetEulerAngles(ThisStartingRotation);
    TakeBall(actor);
    actor.IsOutBallPattern = false;
    actor.MoveDestination = glm::vec3(0);
    actor.SetIsHeadLookAt(UseLookAt);
    actor.BallOutPatternID = BallOutPatternID;

    PrevDestinationDirection.reset();
    InitialSpeed = StartingSpeed;
    InitialMirror = StartingMirror;
    BouncebackIndex = 0;
    BouncebackTime = LoopTime = ElapsedTime = 0;
    IsMoveDelay = MoveDelayInSeconds > 0;
    RotationUpdateCount = 0;
    IsInitialize = true;
}

void FootballerPatternController::StartEffects(FootballerScenePlaybackController& track) {
    MatchEffectPlaybackController::SkillMaster skill;
    const auto* turn = MatchManager().CurrentTurn();
    if (turn && turn->IsSpecialorCombinationTurn())
        skill.EffectNameSetUp(nullptr, turn->SpecialMaster ? &*turn->SpecialMaster : nullptr);
    else
        skill.EffectNameSetUp(
            MatchManager().GetDuelSkill(track.IsOffenseTeam, &RunFootballerController->Info), nullptr);
    std::string name = track.Object()->name + (track.IsOffenseTeam ? "True" : "False");
    EffectController->Initialze(EffectDatas, RunFootballerController, name, skill);
    MatchManager().FootballerEffectControllers.push_back(EffectController);
}

// Attaches the ball to the footballer if he already has it when this action starts.
void FootballerPatternController::TakeBall(Actor& actor) {
    actor.HasBallInPattern = HasBallInPattern;
    actor.IsFootballerBallLocaterLink = actor.IsBallOnlyLocaterLink = false;
    if (!MatchManager().BallController) return;
    MatchBallController& ball = *MatchManager().BallController;
    if (CanMoveBall()) actor.IsBallOutLocaterLinkOff = HasBallOutPattern;
    if (IsBallEffect) {
        if (IsBallEffectWaitSetting) ball.EffectWaitTime = BallEffectWaitTime;
        ball.EffectController(true);
    }
    if (!IsHoldingBall || !CanMoveBall()) return;
    actor.IsFootballerBallLocaterLink = IsLocaterLinkTypeFootballer;
    actor.IsBallOnlyLocaterLink = !IsLocaterLinkTypeFootballer;
    engine::Tween::StopAll(ball.ObjectParent());
    ball.ObjectParent()->SetActive(true);
    ball.BallLocator = actor.CurrentBallLocator();
    ball.IsLocatorLink = true;
    ball.IsOnceLocatorLink = UseBounceback;
    ball.SetRotationEnabled(UseBallRotation);
}

Ptr<Animator> FootballerPatternController::ActiveAnimator(Actor& actor) const {
    if (!IsArmModel) return actor.SelfAnimator();
    MatchArmController& arm = *MatchManager().ArmModelController;
    arm.Object()->SetActive(true);
    arm.transform().SetPosition(actor.transform().Position());
    arm.transform().SetRotation(actor.transform().Rotation());
    arm.SetCardColor(CardType);
    actor.SetIsModelVisible(false);
    return arm.ArmModelAnimator();
}

// Starts the footballer's animation. If StartSkipSpeed is above 1, skips the beginning of the animation: the
// higher the value, the more is skipped.
void FootballerPatternController::StartMotion(Actor& actor, Animator& active) {
    if (IsMotionReset) active.Stop();
    Animator& animator = actor.IsBallOnlyLocaterLink ? *actor.BallOnlyAnimator() : active;
    if (actor.IsBallOnlyLocaterLink) animator.Object()->SetActive(true);
    animator.TimeScale = 1;
    animator.Speed = StartingSpeed;
    animator.Mirror = StartingMirror;
    animator.AnimationState = ThisAnimationState;
    animator.Trigger(EnumName(ActionCategory));
    animator.HasRootMotion = false;
    constexpr float frame = 1.0f / 30;
    animator.Advance(StartSkipSpeed >= 1 ? (StartSkipSpeed - 1) * MotionInitializeSkipWait * frame : 0);
    animator.HasRootMotion = EngineType == FootballerEngineType::RootMotion;
    if (!IsMoveDelay) StartPath(actor);
}

void FootballerPatternController::StartPath(Actor& actor) {
    if (EngineType == FootballerEngineType::Tween && !BasePathControllers.empty())
        engine::Tween::MoveAlong(actor.Object(), MovementPath, {.seconds = TimeInSeconds});
}

void FootballerPatternController::HideOutside(Actor& actor) const {
    const auto& scene = MatchManager().CurrentSceneData;
    if (!scene || !scene->FootballerDrawRangeEnabled || !actor.IsModelVisible()) return;
    glm::vec3 position = actor.transform().Position(), range = MatchManager().FootballerDrawRange;
    if (std::abs(position.x) <= range.x && std::abs(position.z) <= range.z) return;
    actor.SetIsModelVisible(false);
    actor.SimpleShadowOff();
}

glm::vec3 FootballerPatternController::DirectionOf(FootballerLookAtDirection direction,
                                                   const engine::Transform& body) {
    switch (direction) {
        case FootballerLookAtDirection::Front:
            return body.Forward();
        case FootballerLookAtDirection::Back:
            return -body.Forward();
        case FootballerLookAtDirection::Left:
            return -body.Right();
        case FootballerLookAtDirection::Right:
            return body.Right();
        case FootballerLookAtDirection::Up:
            return {0, 1, 0};
        case FootballerLookAtDirection::Down:
            return {0, -1, 0};
    }
    return glm::vec3(0);
}

void FootballerPatternController::LookAt(Actor& actor) const {
    const engine::Transform& body = actor.transform();
    glm::vec3 head = actor.BodyTransforms[BodyTargetType::Head]->transform.Position();
    if (LookAtType == FootballerLookAtType::LocalCoord) {
        actor.SetHeadLookAtTarget(head + body.ToWorld(LookAtTargetPosition));
    } else if (LookAtType == FootballerLookAtType::Direction) {
        glm::vec3 direction = DirectionOf(LookAtDirection, body);
        if (direction != glm::vec3(0)) actor.SetHeadLookAtTarget(head + direction);
    } else if (SelectDirectionType == DirectionTargetType::DefaultObject) {
        actor.SetHeadLookAtTarget(head + body.Forward());
    } else if (auto target = MatchManager().GetTargetTransform(SelectDirectionType, SelectBody)) {
        glm::vec3 position = target->transform.Position();
        actor.SetHeadLookAtTarget({position.x, HeadLookAtCoefficient * (position.y - head.y), position.z});
    }
}

void FootballerPatternController::Bounceback(Actor& actor) {
    if (BouncebackIndex >= BouncebackSettings.size()) return;
    BouncebackTime += engine::Time::Delta();
    BouncebackSetting& impulse = BouncebackSettings[BouncebackIndex];
    float start = impulse.StartTime + impulse.SystemFixTime;
    if (BouncebackTime < start + LoopTime) return;
    impulse.SystemUseFlag = true;
    MatchBallController& ball = *MatchManager().BallController;
    MatchManager().SetColliderActive(true);
    ball.SetColliderEnabled(false);
    glm::vec3 direction = impulse.Offset + DirectionOf(impulse.Direction, actor.transform());
    ball.Launch(direction * impulse.Strength, false, 1);
    LoopTime += impulse.Time;
    if (BouncebackIndex + 1 < BouncebackSettings.size() && BouncebackTime > start + impulse.Time) {
        ++BouncebackIndex;
        LoopTime = 0;
    }
}

bool FootballerPatternController::IsOnPath() const {
    return !BasePathControllers.empty() && CurrentWaypointNode < MovementPath.size();
}

// Rotates the footballer towards the next waypoint and interpolates his animation parameters. His position is
// changed by a tween or by the root motion of the animation.
void FootballerPatternController::FollowPath(Actor& actor) {
    const FootballerPathController& next = BasePathControllers[CurrentWaypointNode - 1];
    glm::vec3 to = MovementPath[CurrentWaypointNode], from = MovementPath[CurrentWaypointNode - 1];
    actor.MoveDestination = to;
    if (UseParameterSetting) {
        float length = glm::distance(to, from);
        float fraction =
            length > 0 ? glm::clamp(glm::distance(actor.transform().Position(), from) / length, 0.0f, 1.0f)
                       : 1;
        actor.SelfAnimator()->Speed = glm::mix(InitialSpeed, next.Speed, fraction);
        actor.SelfAnimator()->Mirror = glm::mix(InitialMirror, next.Mirror, fraction);
    }
    if (EngineType == FootballerEngineType::RootMotion) StopOvershooting(actor, to);
    if (actor.IsAtDestination()) {
        InitialSpeed = next.Speed;
        InitialMirror = next.Mirror;
        ++CurrentWaypointNode;
    } else if (IsRotationUpdate && RotationUpdateCount <= RotationUpdateMax) {
        if (RotationUpdateMax >= 1) ++RotationUpdateCount;
        actor.RotateTo_TargetPosition(to, RotationUpdateSpeed, MovementDirection);
    }
}

// If the footballer has run past his destination, moves him back to it and restores his rotation.
void FootballerPatternController::StopOvershooting(Actor& actor, glm::vec3 destination) {
    glm::vec3 displacement = destination - actor.transform().Position();
    if (glm::length(displacement) < 1e-4f) return;
    glm::quat heading = glm::quatLookAtLH(glm::normalize(displacement), glm::vec3(0, 1, 0));
    if (PrevDestinationDirection && actor.DistanceToDestination() < OverTrnedDistance) {
        float angle = glm::degrees(glm::angle(heading * glm::inverse(*PrevDestinationDirection)));
        if (std::min(angle, 360 - angle) >= OverTunedAngle) {
            actor.transform().SetPosition(destination);
            actor.transform().SetRotation(*PrevDestinationDirection);
        }
    }
    PrevDestinationDirection = heading;
}

bool FootballerPatternController::HasEnded(Actor& actor) const {
    return TimeInSeconds > 0 && ElapsedTime >= TotalTime() + MoveDelayInSeconds &&
           (!IsMotionFinishWait || actor.SelfAnimator()->PlayedTime() >= TimeInSeconds);
}

void FootballerPatternController::EndProcessing() {
    if (UseBounceback && MatchManager().BallController)
        MatchManager().BallController->IsOnceLocatorLink = false;
}

void FootballerPatternController::ResetPattern() {
    if (RunFootballerController) {
        engine::Tween::StopAll(RunFootballerController->Object());
        EndProcessing();
        RunFootballerController = nullptr;
    }
    ElapsedTime = 0;
    CurrentWaypointNode = 1;
    IsInitialize = IsInitializeAnimation = false;
}

void FootballerPatternController::MirrorSetting() {
    bool isSpecial = MatchMirror::IsSpecial();
    FootballerMovementDirectionMirrorSetting(MovementDirection);
    FootballerLookAtDirectionMirrorSetting(LookAtDirection);
    TargetTypeMirrorSettng(SelectDirectionType);
    ThisStartingPosition = MatchMirror::Position(ThisStartingPosition);
    ThisStartingRotation = MatchMirror::Rotation(ThisStartingRotation);
    if (!isSpecial) StartingMirror = 1 - StartingMirror;
    LookAtTargetPosition.x *= -1;
    LookAtTargetPosition.z *= -1;
    for (auto& impulse : BouncebackSettings) {
        FootballerLookAtDirectionMirrorSetting(impulse.Direction);
        impulse.Offset = MatchMirror::Position(impulse.Offset);
    }
    for (auto& waypoint : BasePathControllers) {
        waypoint.CommonMirrorSetting();
        if (!isSpecial) waypoint.Mirror = 1 - waypoint.Mirror;
    }
}

}  // namespace game
