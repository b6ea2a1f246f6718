/*
 * Moves one ball through one pattern, either along a tweened path or by a physics launch.
 * RunPattern is called once per frame: the first call prepares the path, effects and rotation, and
 * later calls count the time, start the movement after the delay and report when the pattern has
 * ended. The path is built once, in world space, from the waypoints, the grid offset and, for a
 * pass, the receiver's position. After it has ended, a pattern isn't prepared again until
 * ResetPattern has been called.
 */
#include "game/match/tracks/BallPatternController.h"

#include <glm/geometric.hpp>

#include "engine/anim/Tween.h"
#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/session/MatchTurnData.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"

namespace game {

// Looks the ball up on each call instead of keeping a reference, so BallNumber must be present in
// BallControllers whenever a method here touches the ball.
MatchBallController& BallPatternController::Ball() const {
    return *MatchManager().BallManager()->BallControllers.at(BallNumber);
}

bool BallPatternController::RunPattern(bool continuesMovement) {
    if (!IsInitialize) Prepare();
    ElapsedTime += engine::Time::Delta();
    if (ElapsedTime < DelayInSeconds) return false;

    // Prepare sets this flag, so the movement starts once per preparation. With a delay of 0, it
    // starts in the same frame as Prepare.
    if (IsDelayStart) {
        IsDelayStart = false;
        StartMovement(continuesMovement);
    }
    // Must come after StartMovement, because StartPhysics disables the collider. Without a
    // collision wait, the collider is enabled again in the same frame.
    CollisionWaitSetting();
    if (SpinsSteadily()) {
        // The sum starts at zero, so the first frame shows the initial rotation itself. With (0,
        // 10, 0), the angle is 10, 20, then 30 degrees.
        UpdateRotation += StartingRotation;
        Ball().ObjectParent()->transform.SetLocalEulerAngles(UpdateRotation);
    }

    // A pattern with a negative duration runs until another pattern starts or the scene ends.
    if (TimeInSeconds < 0 || ElapsedTime < TotalTime()) return false;
    if (UsePhysics) {
        EndPhysics();
        return true;
    }
    // The count starts at 3. If the ball stays too far away, three calls return false and the
    // fourth returns true, so the wait can't block the next pattern forever.
    if (HasArrived() || BallWaitTimeOutCount <= 0) return true;
    --BallWaitTimeOutCount;
    return false;
}

// Needs a prepared pattern: MakePath puts at least the start point into MovementPath, so back() is
// valid. For a pass, the destination is where the receiver was when the path was made.
bool BallPatternController::HasArrived() const {
    const glm::vec3 position = Ball().ObjectParent()->transform.Position();
    return glm::distance(position, MovementPath.back()) <= BallWaitDistance;
}

// Prepares the path, the effects and the rotation of the ball. The movement itself starts after the delay.
void BallPatternController::Prepare() {
    MatchManager().BallManager()->CurrentNumber = BallNumber;
    MatchBallController& ball = Ball();
    const auto& object = ball.ObjectParent();
    object->SetActive(true);
    // A tween left from an earlier pattern would keep moving the ball while this one reads its
    // position and waits for its delay.
    engine::Tween::StopAll(object);
    StartEffects();

    const glm::vec3 start =
        ThisStartingPosition + MatchManager().GridPositionOffset + glm::vec3(0, BallMinHeight, 0);
    UpdateRotation = glm::vec3(0);
    StartingRotation = UseCurrentRotation ? object->transform.EulerAngles() : ThisStartingRotation;
    // Must precede MoveToStart, because MakePath reads the position that the ball has before the
    // jump.
    MakePath(start);
    if (SpinsSteadily()) object->transform.SetLocalEulerAngles(StartingRotation);
    if (RunOnPlay) MoveToStart(start);

    ball.IsRunOnPlay = RunOnPlay;
    ball.SetRotationEnabled(UseAutoRotation);
    if (IsBallEffectWaitSetting && IsBallEffect) ball.EffectWaitTime = BallEffectWaitTime;
    ball.EffectController(IsBallEffect);
    ball.StopSimulation();

    BallWaitTimeOutCount = BallWaitDistanceTimeOut;
    IsDelayStart = true;
    ElapsedTime = 0;
    IsInitialize = true;
}

void BallPatternController::StartEffects() {
    constexpr bool isOffense = true;  // the ball shows the effects of the attacker's skill
    MatchEffectPlaybackController::SkillMaster skill;
    const MatchTurnData* turn = MatchManager().CurrentTurn();
    if (turn)
        skill.EffectNameSetUp(MatchManager().GetDuelSkill(isOffense),
                              turn->SpecialMaster ? &*turn->SpecialMaster : nullptr);
    EffectController->Initialze(EffectDatas, nullptr, "ball", skill);
    MatchManager().BallEffectControllers.push_back(EffectController);
}

// Moves the ball to its starting position. Hides the trail meanwhile, so it doesn't show the jump.
void BallPatternController::MoveToStart(glm::vec3 start) {
    MatchBallController& ball = Ball();
    const bool wasTrailVisible = ball.EffectEnabled();
    ball.HideTrail();
    ball.ObjectParent()->transform.SetPosition(start);
    ball.ObjectParent()->transform.SetEulerAngles(ThisStartingRotation);
    if (wasTrailVisible) ball.EffectController(true);
    ball.IsLocatorLink = false;
}

void BallPatternController::MakePath(glm::vec3 start) {
    const glm::vec3 current = Ball().ObjectParent()->transform.Position();
    const glm::vec3 offset = MatchManager().GridPositionOffset;
    const glm::vec3 origin = RelativeCoordinates ? current : glm::vec3(0);
    const bool startsAtCurrent = UseCurrentPosition && !RunOnPlay;
    MovementPath = {startsAtCurrent ? current : start};
    for (const auto& waypoint : BasePathControllers) {
        // A relative waypoint of zero stands for the place where the ball already is, so it adds
        // no point. If all waypoints are like this and there is no pass, the path has one point
        // and StartMovement creates no tween.
        const bool isCurrentPosition = RelativeCoordinates && waypoint.Position == glm::vec3(0);
        if (isCurrentPosition) continue;
        MovementPath.push_back(waypoint.Position + offset + origin);
    }
    if (PassAction) MovementPath.push_back(ReceiverPosition());
}

// Falls back in steps: the receiver's ball locator, then the target transform, then the last point
// of the path so far. In the last case the path ends with the same point twice, and the ball stops
// at its last waypoint.
glm::vec3 BallPatternController::ReceiverPosition() const {
    if (PassingBodyPositionType == BodyTargetType::Locator) {
        auto receiver = MatchManager().GetTargetFootballer(PassingFootballerType);
        if (receiver) return receiver->CurrentBallLocator()->transform.Position();
    }
    auto point = MatchManager().GetTargetTransform(PassingFootballerType, PassingBodyPositionType);
    return point ? point->transform.Position() : MovementPath.back();
}

void BallPatternController::StartMovement(bool continuesMovement) {
    if (UsePhysics) {
        StartPhysics();
        return;
    }
    // The ball reached the end of the previous path in the last frame, so it must already advance in this
    // one. Otherwise, it would hang in the air for one frame when it rebounds.
    const float elapsed = continuesMovement ? engine::Time::Delta() : 0;
    if (MovementPath.size() > 1)
        engine::Tween::MoveAlong(Ball().ObjectParent(), MovementPath,
                                 {.seconds = TimeInSeconds,
                                  .ease = MatchManager().GetEasingType(TweenEasingType, false),
                                  .delay = -elapsed});
    Ball().StopSimulation();
}

// Lets physics move the ball. The first waypoint contains the initial velocity.
void BallPatternController::StartPhysics() {
    MatchBallController& ball = Ball();
    const bool wasTrailVisible = ball.EffectEnabled();
    ball.HideTrail();
    MatchManager().SetColliderActive(Physics.UseBound);
    ball.SetColliderEnabled(false);
    // This is a velocity, so the grid offset isn't added. For example, (0, 4, 20) with a
    // magnification of 1.5 launches the ball at (0, 6, 30).
    const glm::vec3 velocity = BasePathControllers.empty() ? glm::vec3(0) : BasePathControllers[0].Position;
    ball.Launch(velocity * Physics.Magnification, Physics.UseGravity, Physics.DragValue);
    if (wasTrailVisible) ball.EffectController(true);
}

// Enables the ball's collider as soon as it no longer has to wait.
void BallPatternController::CollisionWaitSetting() {
    // With a delay of 1 s, UseBound and a ColliderWait of 0.2 s, the collider is enabled once
    // ElapsedTime reaches 1.2 s.
    const bool isWaiting =
        Physics.IsCollisionWait && (!Physics.UseBound || ElapsedTime < DelayInSeconds + ColliderWait);
    if (!isWaiting && !Ball().IsColliderEnabled()) Ball().SetColliderEnabled(true);
}

// Without a fixed stop position, stores the place where the ball came to rest. That value is in
// world space, whereas a configured StopPosition doesn't include the grid offset yet.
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
    Ball().EffectController(false);
    Ball().IsRunOnPlay = false;
    ElapsedTime = 0;
    BallWaitTimeOutCount = BallWaitDistanceTimeOut;
    IsInitialize = false;
}

// Changes only the settings. A path that Prepare has already made stays as it is, so mirror before
// the pattern starts. With physics, mirroring the first waypoint mirrors the launch velocity.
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
