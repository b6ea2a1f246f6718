/*
 * Plays one action of a footballer, frame by frame. The first RunPattern() call finds the actor,
 * builds MovementPath, starts the effects and prepares the ball. After DelayInSeconds, the
 * animation starts once, and each frame then updates the head target, the ball impulses and the
 * path until HasEnded() agrees. A tween or the root motion changes the position, while the code
 * here turns the body and blends the animation parameters. ResetPattern() must run before the same
 * action can be played again.
 */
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

// Returns true if a footballer can take the ball. Returns false while the ball moves by itself.
bool CanTakeBall() {
    const auto& scene = MatchManager().CurrentSceneData;
    return MatchManager().BallController && !MatchManager().BallController->IsRunOnPlay &&
           !(scene && scene->IsCombinedScene);
}

}  // namespace

// UpdateMotion() comes before the path is followed: it sets the starting speed and mirror values,
// which FollowPath() may then replace with interpolated ones in the same frame.
bool FootballerPatternController::RunPattern(FootballerScenePlaybackController& track) {
    if (!IsInitialize) Initialize(track);
    Actor& actor = *RunFootballerController;
    actor.PatternUpdate();
    ElapsedTime += engine::Time::Delta();
    // Initialize() has already placed the footballer, so he waits at his start during the delay.
    if (ElapsedTime < DelayInSeconds) return false;

    UpdateMotion(actor);
    HideOutside(actor);
    // With a DelayInSeconds of 0.5 and a MoveDelayInSeconds of 1, the animation starts at 0.5 s
    // and the movement after 1.5 s. UpdateMotion() doesn't start the path while IsMoveDelay is
    // set, so the path is started once, either there or here.
    const bool mustStartMoving = IsMoveDelay && ElapsedTime > DelayInSeconds + MoveDelayInSeconds;
    if (mustStartMoving) {
        IsMoveDelay = false;
        StartPath(actor);
        return false;
    }

    if (UseBounceback) Bounceback(actor);
    if (UseLookAt) LookAt(actor);
    // Read before FollowPath() can advance to the next waypoint. In the frame in which the last
    // waypoint is reached, this is still true, so an action without a duration can't end before
    // the next frame.
    const bool isOnPath = IsOnPath();
    if (isOnPath)
        FollowPath(actor);
    else if (UseCurrentPosition && !UseCurrentRotation && !track.IsGoalKeeper)
        actor.RotateTo_TargetRotation(ThisStartingRotation, RotationUpdateSpeed, MovementDirection);

    if (!HasEnded(actor, isOnPath)) return false;
    EndProcessing();
    return true;
}

// Prepares the footballer and the ball for this action. Called in its first frame.
void FootballerPatternController::Initialize(FootballerScenePlaybackController& track) {
    if (!RunFootballerController)
        RunFootballerController = MatchManager().FootballerControllers.at(track.FootballerModelIndex);
    Actor& actor = *RunFootballerController;
    // A tween left over from the previous action would compete with the new path.
    engine::Tween::StopAll(actor.Object());
    // Must come before the position is set: the path reads where the footballer stands now, and
    // its first element is the starting position used below.
    MakePath(actor);
    StartEffects(track);

    if (!UseCurrentPosition) actor.transform().SetPosition(MovementPath[0]);
    if (!UseCurrentRotation) actor.transform().SetEulerAngles(ThisStartingRotation);
    PrepareBall(actor);
    actor.IsOutBallPattern = false;
    actor.MoveDestination = glm::vec3(0);
    actor.SetIsHeadLookAt(UseLookAt);
    actor.BallOutPatternID = BallOutPatternID;
    ResetRunState();
    IsInitialize = true;
}

// Resets the values that change during the action.
void FootballerPatternController::ResetRunState() {
    // CurrentWaypointNode and IsInitializeAnimation aren't reset here, but in ResetPattern().
    PrevDestinationDirection.reset();
    InitialSpeed = StartingSpeed;
    InitialMirror = StartingMirror;
    BouncebackIndex = 0;
    BouncebackTime = 0;
    LoopTime = 0;
    ElapsedTime = 0;
    IsMoveDelay = MoveDelayInSeconds > 0;
    RotationUpdateCount = 0;
}

void FootballerPatternController::MakePath(const Actor& actor) {
    const glm::vec3 offset = MatchManager().GridPositionOffset;
    const glm::vec3 current = actor.transform().Position();
    // Relative waypoints all count from the footballer's current position, not from each other. If
    // he stands at (3, 0, 5) and the grid offset is 0, a waypoint of (2, 0, 0) becomes (5, 0, 5);
    // without RelativeCoordinates, it stays (2, 0, 0).
    const glm::vec3 origin = RelativeCoordinates ? current : glm::vec3(0);
    MovementPath = {UseCurrentPosition ? current : ThisStartingPosition + offset};
    for (const auto& waypoint : BasePathControllers)
        MovementPath.push_back(waypoint.Position + offset + origin);
}

void FootballerPatternController::StartEffects(FootballerScenePlaybackController& track) {
    MatchEffectPlaybackController::SkillMaster skill;
    const auto* turn = MatchManager().CurrentTurn();
    // The special skill may be absent even in such a turn, and is then passed as null.
    if (turn && turn->IsSpecialorCombinationTurn())
        skill.EffectNameSetUp(nullptr, turn->SpecialMaster ? &*turn->SpecialMaster : nullptr);
    else
        skill.EffectNameSetUp(
            MatchManager().GetDuelSkill(track.IsOffenseTeam, &RunFootballerController->Info), nullptr);

    // The suffix tells the two sides apart if their track objects have the same name: Pass becomes
    // PassTrue for the offense and PassFalse for the defense.
    const std::string trackName = track.Object()->name + (track.IsOffenseTeam ? "True" : "False");
    EffectController->Initialze(EffectDatas, RunFootballerController, trackName, skill);
    MatchManager().FootballerEffectControllers.push_back(EffectController);
}

// Sets how the footballer handles the ball during this action, and shows its trail if required.
void FootballerPatternController::PrepareBall(Actor& actor) {
    // The link flags may still hold values from the previous action. They are cleared before the
    // early returns, so a footballer who can't take the ball ends up with no link.
    actor.HasBallInPattern = HasBallInPattern;
    actor.IsFootballerBallLocaterLink = false;
    actor.IsBallOnlyLocaterLink = false;
    if (!MatchManager().BallController) return;

    MatchBallController& ball = *MatchManager().BallController;
    if (IsBallEffect) {
        if (IsBallEffectWaitSetting) ball.EffectWaitTime = BallEffectWaitTime;
        ball.EffectController(true);
    }
    if (!CanTakeBall()) return;
    actor.IsBallOutLocaterLinkOff = HasBallOutPattern;
    if (IsHoldingBall) AttachBall(ball, actor);
}

// Sets exactly one of the two link flags. StartMotion() later reads IsBallOnlyLocaterLink to
// choose between the animator of the ball and that of the figure, so the ball must be attached
// before the animation starts.
void FootballerPatternController::AttachBall(MatchBallController& ball, Actor& actor) const {
    actor.IsFootballerBallLocaterLink = IsLocaterLinkTypeFootballer;
    actor.IsBallOnlyLocaterLink = !IsLocaterLinkTypeFootballer;
    // From now on the locator guides the ball, and a tween still running on it would work against
    // that.
    engine::Tween::StopAll(ball.ObjectParent());
    ball.ObjectParent()->SetActive(true);
    ball.BallLocator = actor.CurrentBallLocator();
    ball.IsLocatorLink = true;
    ball.IsOnceLocatorLink = UseBounceback;
    ball.SetRotationEnabled(UseBallRotation);
}

void FootballerPatternController::UpdateMotion(Actor& actor) {
    if (IsArmModel) ShowArm(actor);
    Animator& animator =
        IsArmModel ? *MatchManager().ArmModelController->ArmModelAnimator() : *actor.SelfAnimator();
    // Without this flag, the animation would be triggered again in every frame. The path starts
    // together with the animation unless it has to wait for the move delay.
    if (!IsInitializeAnimation) {
        IsInitializeAnimation = true;
        StartMotion(actor, animator);
        if (!IsMoveDelay) StartPath(actor);
    }
    animator.Speed = StartingSpeed;
    animator.Mirror = StartingMirror;
    // ElapsedTime includes DelayInSeconds. With a MotionTime of 0.5 and a delay of 0.2, the pose
    // freezes after about 0.3 s of animation.
    if (IsMotionTime && ElapsedTime >= MotionTime) actor.SelfAnimator()->TimeScale = 0;
}

// Shows the referee's arm in the place of the footballer.
void FootballerPatternController::ShowArm(Actor& actor) const {
    MatchArmController& arm = *MatchManager().ArmModelController;
    arm.Object()->SetActive(true);
    arm.transform().SetPosition(actor.transform().Position());
    arm.transform().SetRotation(actor.transform().Rotation());
    arm.SetCardColor(CardType);
    actor.SetIsModelVisible(false);
}

// Starts the animation of the footballer, or that of the ball if it has its own. If StartSkipSpeed is above
// 1, skips the beginning of the animation: the higher the value, the more is skipped.
void FootballerPatternController::StartMotion(Actor& actor, Animator& figureAnimator) {
    if (IsMotionReset) figureAnimator.Stop();
    Animator& animator = actor.IsBallOnlyLocaterLink ? *actor.BallOnlyAnimator() : figureAnimator;
    if (actor.IsBallOnlyLocaterLink) animator.Object()->SetActive(true);

    animator.TimeScale = 1;
    animator.Speed = StartingSpeed;
    animator.Mirror = StartingMirror;
    animator.AnimationState = ThisAnimationState;
    // The name of the enumerator serves as the trigger, so renaming one requires the same change
    // in the animator.
    animator.Trigger(EnumName(ActionCategory));

    constexpr float frame = 1.0f / 30;
    // A StartSkipSpeed of 3 skips (3 - 1) * 3 / 30 = 0.2 s. Values up to 1 skip nothing.
    const float skippedSeconds =
        StartSkipSpeed >= 1 ? (StartSkipSpeed - 1) * MotionInitializeSkipWait * frame : 0;
    animator.HasRootMotion = false;  // skipping must not move the footballer
    animator.Advance(skippedSeconds);
    // Root motion stays off for tweened actions, where it would move the footballer a second time.
    animator.HasRootMotion = EngineType == FootballerEngineType::RootMotion;
}

// Starts the movement along the path. The previous action has already ended in this frame, so a footballer
// who continues from his current position must advance immediately. Otherwise, he would stop for one frame.
void FootballerPatternController::StartPath(Actor& actor) {
    if (EngineType != FootballerEngineType::Tween || BasePathControllers.empty()) return;
    const float elapsed = UseCurrentPosition ? engine::Time::Delta() : 0;
    engine::Tween::MoveAlong(actor.Object(), MovementPath, {.seconds = TimeInSeconds, .delay = -elapsed});
}

// Hides the footballer when he leaves the pitch.
void FootballerPatternController::HideOutside(Actor& actor) const {
    const auto& scene = MatchManager().CurrentSceneData;
    if (!scene || !scene->FootballerDrawRangeEnabled || !actor.IsModelVisible()) return;

    const glm::vec3 position = actor.transform().Position();
    const glm::vec3 range = MatchManager().FootballerDrawRange;
    // The range extends from the origin to both sides, and height is ignored: with a range.x of
    // 50, a footballer at x = -51 is hidden. This method doesn't show him again if he comes back.
    const bool isInside = std::abs(position.x) <= range.x && std::abs(position.z) <= range.z;
    if (isInside) return;
    actor.SetIsModelVisible(false);
    actor.SimpleShadowOff();
}

// Front, Back, Left and Right turn with the body, while Up and Down are fixed in the world. Any
// other value gives a zero vector, for which LookAt() keeps the previous target and ApplyImpulse()
// uses the offset alone.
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

// Turns the footballer's head towards a point near him, in a direction, or towards another object.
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

// Applies the next impulse to the ball when it is due.
void FootballerPatternController::Bounceback(Actor& actor) {
    if (BouncebackIndex >= BouncebackSettings.size()) return;
    BouncebackTime += engine::Time::Delta();
    BouncebackSetting& impulse = BouncebackSettings[BouncebackIndex];
    const float startTime = impulse.StartTime + impulse.SystemFixTime;
    // With a StartTime of 1 and a Time of 0.5, the impulse is applied at about 1 s and 1.5 s, then
    // the next one takes over. The last impulse has no successor and goes on at 2 s, 2.5 s and so
    // on until the action ends. BouncebackTime isn't reset in between, so the start times of all
    // impulses count from the same moment.
    if (BouncebackTime < startTime + LoopTime) return;

    impulse.SystemUseFlag = true;
    ApplyImpulse(impulse, actor);

    // Repeat the impulse at this interval. After the first repetition, continue with the next one, if any.
    LoopTime += impulse.Time;
    const bool isLast = BouncebackIndex + 1 >= BouncebackSettings.size();
    if (!isLast && BouncebackTime > startTime + impulse.Time) {
        ++BouncebackIndex;
        LoopTime = 0;
    }
}

void FootballerPatternController::ApplyImpulse(const BouncebackSetting& impulse, const Actor& actor) {
    MatchBallController& ball = *MatchManager().BallController;
    MatchManager().SetColliderActive(true);
    ball.SetColliderEnabled(false);
    // The sum isn't normalized, so the offset affects the force as well as the direction. An
    // offset of (0, 1, 0), a forward direction of (0, 0, 1) and a strength of 2 give (0, 2, 2).
    const glm::vec3 direction = impulse.Offset + DirectionOf(impulse.Direction, actor.transform());
    constexpr bool hasGravity = false;
    constexpr float drag = 1;
    ball.Launch(direction * impulse.Strength, hasGravity, drag);
}

bool FootballerPatternController::IsOnPath() const {
    // MovementPath has one element more than BasePathControllers, so node i belongs to waypoint i
    // - 1. With two waypoints, nodes 1 and 2 are on the path, and 3 means that the last one has
    // been reached.
    return !BasePathControllers.empty() && CurrentWaypointNode < MovementPath.size();
}

// Rotates the footballer towards the next waypoint and interpolates his animation parameters. His position is
// changed by a tween or by the root motion of the animation.
void FootballerPatternController::FollowPath(Actor& actor) {
    const glm::vec3 destination = MovementPath[CurrentWaypointNode];
    actor.MoveDestination = destination;
    if (UseParameterSetting) InterpolateParameters(actor);
    // Comes before the arrival check because it may put the footballer exactly on his destination.
    if (EngineType == FootballerEngineType::RootMotion) StopOvershooting(actor, destination);

    if (actor.IsAtDestination()) {
        // The values of the waypoint just reached become the start of the next interpolation, so
        // the parameters don't jump between two sections.
        const FootballerPathController& reached = BasePathControllers[CurrentWaypointNode - 1];
        InitialSpeed = reached.Speed;
        InitialMirror = reached.Mirror;
        ++CurrentWaypointNode;
    } else if (IsRotationUpdate && RotationUpdateCount <= RotationUpdateMax) {
        // A maximum of 5 allows turning while the count goes from 0 to 5, which is 6 frames for
        // the whole action, not for each waypoint. With a maximum of 0, the count stays at 0 and
        // the limit is never reached.
        if (RotationUpdateMax >= 1) ++RotationUpdateCount;
        actor.RotateTo_TargetPosition(destination, RotationUpdateSpeed, MovementDirection);
    }
}

// Adjusts the parameters of the animation to the footballer's position between two waypoints.
void FootballerPatternController::InterpolateParameters(Actor& actor) const {
    const FootballerPathController& next = BasePathControllers[CurrentWaypointNode - 1];
    const glm::vec3 from = MovementPath[CurrentWaypointNode - 1];
    const glm::vec3 to = MovementPath[CurrentWaypointNode];
    const float length = glm::distance(to, from);
    // Two waypoints in the same place would cause a division by zero, so the values of the next
    // one apply at once. Otherwise, a footballer 4 units along a section of 10 has a fraction of
    // 0.4, and a speed going from 2 to 6 is 3.6.
    float fraction = 1;
    if (length > 0)
        fraction = glm::clamp(glm::distance(actor.transform().Position(), from) / length, 0.0f, 1.0f);
    actor.SelfAnimator()->Speed = glm::mix(InitialSpeed, next.Speed, fraction);
    actor.SelfAnimator()->Mirror = glm::mix(InitialMirror, next.Mirror, fraction);
}

// If the footballer has run past his destination, moves him back to it and restores his rotation.
void FootballerPatternController::StopOvershooting(Actor& actor, glm::vec3 destination) {
    const glm::vec3 displacement = destination - actor.transform().Position();
    // The direction to a point he already stands on is undefined, and normalizing it would give
    // NaN.
    if (glm::length(displacement) < 1e-4f) return;

    const glm::quat heading = glm::quatLookAtLH(glm::normalize(displacement), glm::vec3(0, 1, 0));
    if (PrevDestinationDirection && actor.DistanceToDestination() < OverTrnedDistance) {
        // The angle of a quaternion can exceed 180 degrees, so 350 is treated as 10 below. Running
        // past the destination turns the heading by about 180.
        const float angle = glm::degrees(glm::angle(heading * glm::inverse(*PrevDestinationDirection)));
        const bool hasOvershot = std::min(angle, 360 - angle) >= OverTunedAngle;
        if (hasOvershot) {
            actor.transform().SetPosition(destination);
            actor.transform().SetRotation(*PrevDestinationDirection);
        }
    }
    PrevDestinationDirection = heading;
}

// An action without a duration ends with its animation, if the footballer has reached his last waypoint.
bool FootballerPatternController::HasEnded(const Actor& actor, bool wasOnPath) const {
    const Ptr<Animator>& animator = actor.SelfAnimator();
    // With a duration, the path isn't considered. The time must be over and, if IsMotionFinishWait
    // is set, the animation must also have played for that long.
    if (TimeInSeconds <= 0) return !wasOnPath && animator->IsFinished();
    const bool isTimeOver = ElapsedTime >= TotalTime() + MoveDelayInSeconds;
    return isTimeOver && (!IsMotionFinishWait || animator->PlayedTime() >= TimeInSeconds);
}

// Lets the ball follow footballers again without interruption, after impulses have moved it.
void FootballerPatternController::EndProcessing() {
    if (UseBounceback && MatchManager().BallController)
        MatchManager().BallController->IsOnceLocatorLink = false;
}

void FootballerPatternController::ResetPattern() {
    // Null if the action hasn't started since the last reset, in which case there is no tween or
    // ball link to undo. Clearing it lets a replay use another footballer.
    if (RunFootballerController) {
        engine::Tween::StopAll(RunFootballerController->Object());
        EndProcessing();
        RunFootballerController = nullptr;
    }
    ElapsedTime = 0;
    // Node 0 is the starting point, so the first destination is 1. Initialize() relies on this
    // reset; otherwise, a replay would continue after the last waypoint.
    CurrentWaypointNode = 1;
    IsInitialize = false;
    IsInitializeAnimation = false;
}

// Changes the settings in place but not a MovementPath that has already been built, so it must run
// before the action starts.
void FootballerPatternController::MirrorSetting() {
    const bool isSpecial = MatchMirror::IsSpecial();
    FootballerMovementDirectionMirrorSetting(MovementDirection);
    FootballerLookAtDirectionMirrorSetting(LookAtDirection);
    TargetTypeMirrorSettng(SelectDirectionType);
    ThisStartingPosition = MatchMirror::Position(ThisStartingPosition);
    ThisStartingRotation = MatchMirror::Rotation(ThisStartingRotation);
    // Swaps the two sides of the blend: 0 becomes 1, and 0.25 becomes 0.75. In the special case,
    // positions and directions are still converted, but the animation keeps its side.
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
