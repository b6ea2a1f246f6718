/*
 * Plays one camera shot: movement, look-at targets, zooms, sounds and UI animations. The first
 * RunPattern call prepares everything and places the camera, so the opening view is already set
 * during the delay. After the delay, RunOnce starts the tweens, and a routine chains the path
 * segments if there are any. The shot only hands its targets, weight and offsets to the track,
 * which aims the camera with them. ResetPattern must be called before a shot can be played again.
 */
#include "game/match/tracks/CameraPatternController.h"

#include "engine/anim/Tween.h"
#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/tracks/CameraScenePlaybackController.h"

namespace game {

using engine::Tween;

namespace {

Tween::Timing Timing(float seconds, EasingType ease) {
    return {.seconds = seconds, .ease = MatchManager().GetEasingType(ease, false)};
}

// Moves the camera along its path, starting with the second segment. RunOnce handles the first one.
engine::Routine PlaySegments(engine::Ptr<CameraScenePlaybackController> track,
                             std::vector<CameraPatternController::PathTimeData> segments) {
    // Each pass waits for the previous segment to end, then for the pause. If the first segment
    // takes 2 s and the second has a pause of 0.5 s, the second starts after 2.5 s. The segments
    // are passed by value, so the routine keeps its own copy while it is suspended.
    for (std::size_t i = 1; i < segments.size(); ++i) {
        co_await engine::Seconds(segments[i - 1].Time);
        if (segments[i].OutTime > 0) co_await engine::Seconds(segments[i].OutTime);
        // Zooms are tweened on the track's own object, so they continue through a change of
        // segment.
        Tween::StopAll(track->ThisCamera->Object());
        Tween::MoveAlong(track->ThisCamera->Object(), segments[i].Path,
                         Timing(segments[i].Time, segments[i].Type));
    }
}

}  // namespace

// Animates the field of view of the camera, starting at the current value.
void CameraFoVController::RunOnce(CameraScenePlaybackController& track) {
    if (IsRunning) return;
    // Set before the comparison, so a zoom whose target is already reached counts as started and
    // isn't checked again in later frames.
    IsRunning = true;
    if (track.FieldOfView() == TargetFoV) return;
    Tween::Value(track.Object(), track.FieldOfView(), TargetFoV, {.seconds = TimeInSeconds},
                 {&track, [&track](float degrees) { track.SetFieldOfView(degrees); }});
}

// Advances the shot by one frame, including the sounds of earlier shots. Returns true when the shot has
// ended.
bool CameraPatternController::RunPattern(CameraScenePlaybackController& track) {
    if (!IsInitialize) Prepare(track);
    ElapsedTime += engine::Time::Delta();
    if (ElapsedTime < DelayInSeconds) return false;

    UIAnimationController->Update();
    for (const auto& sounds : MatchManager().SoundControllers) sounds->Update();
    // Must come before the zooms. RunOnce stops the track's tweens, which would cancel a zoom
    // started earlier in this frame, and its IsRunning flag would keep it from starting again.
    if (!IsRunning) RunOnce(track);
    for (auto& change : CameraFoVControllers)
        if (ElapsedTime >= DelayInSeconds + change.DelayInSeconds) change.RunOnce(track);

    if (ElapsedTime < TotalTime()) return false;
    // With a FrameWait of 1, the first frame after the time is over still returns false, and the
    // next one returns true.
    if (FrameWait <= 0) return true;
    --FrameWait;
    return false;
}

void CameraPatternController::Prepare(CameraScenePlaybackController& track) {
    FrameWait = FinishFrameWait;
    // Must come first: a tween of the previous shot could still change the position that MakePaths
    // reads, or overwrite the field of view that PlaceCamera sets.
    track.StopTweens();
    for (auto& change : CameraFoVControllers) change.IsRunning = false;
    MakePaths(track);
    // Copies points out of MovementPath, so it needs the result of MakePaths.
    MakeSegments();
    PlaceCamera(track);
    SetTargets(track);

    UIAnimationController->Initialze(UIAnimationDatas ? &*UIAnimationDatas : nullptr);
    SoundController->Initialze(SoundDatas);
    MatchManager().SoundControllers.push_back(SoundController);
    ElapsedTime = 0;
    IsInitialize = true;
}

// Calculates the paths of the camera and of its look-at target in world space.
void CameraPatternController::MakePaths(const CameraScenePlaybackController& track) {
    const glm::vec3 offset = MatchManager().GridPositionOffset;
    const glm::vec3 origin = offset + (RelativeCoordinates ? track.transform().Position() : glm::vec3(0));
    // The start gets only the grid offset, while the waypoints also get the track's position if
    // they are relative. With an offset of (0, 0, 10) and the track at (5, 0, 0), the relative
    // waypoint (0, 2, 0) becomes (5, 2, 10).
    MovementPath = {UseCurrentPosition ? track.ThisCameraPosition() : ThisStartingPosition + offset};
    for (const auto& waypoint : BasePathControllers) MovementPath.push_back(waypoint.Position + origin);
    TargetMovementPath.clear();
    for (const auto& waypoint : CameraTargetPathControllers)
        TargetMovementPath.push_back(waypoint.Position + origin);
}

void CameraPatternController::PlaceCamera(CameraScenePlaybackController& track) const {
    const glm::vec3 offset = MatchManager().GridPositionOffset;
    auto& camera = track.ThisCamera->transform();
    if (!UseCurrentPosition) camera.SetPosition(ThisStartingPosition + offset);
    if (!UseCurrentRotation) camera.SetEulerAngles(ThisStartingRotation);
    track.SetFieldOfView(StartingFieldOfView);
    track.ThisEngineType = EngineType;
    track.CameraOffset = ThisCameraOffset;
}

// Sets where the camera looks.
void CameraPatternController::SetTargets(CameraScenePlaybackController& track) const {
    if (!CameraTargetPathControllers.empty())
        track.TweenTargetObject->transform.SetPosition(CameraTargetPathControllers[0].Position +
                                                       MatchManager().GridPositionOffset);
    if (TargetObject) track.TargetObject = TargetObject;
    auto findTarget = [](DirectionTargetType type, BodyTargetType body, const auto& defaultTarget) {
        if (type == DirectionTargetType::DefaultObject) return defaultTarget;
        return MatchManager().GetTargetTransform(type, body);
    };
    // Reads track.TargetObject, so the replacement above must be done first. If no target A is
    // found, the track leaves the camera's direction unchanged.
    track.LockAtTargetA = findTarget(TargetTypeA, SelectBodyA, track.TargetObject);
    track.LockAtTargetB = findTarget(TargetTypeB, SelectBodyB, track.TweenTargetObject);
    track.TargetOffset = ThisTargetOffset;
    // With target A at z = 10, target B at z = 0, no offset and a weight of 0.25, the camera looks
    // at z = 2.5.
    track.Weight = Weight;
}

// Groups the waypoints of the camera into segments. Segment numbers must be consecutive, starting at 1.
// Waypoints with other numbers are ignored.
void CameraPatternController::MakeSegments() {
    PathTimeDataList.clear();
    int number = 1;
    for (std::size_t i = 0; i < BasePathControllers.size(); ++i) {
        const CameraPathController& first = BasePathControllers[i];
        // The list is scanned once, so segments must also begin in ascending order. With the
        // numbers 2, 1, the first waypoint is passed over while 1 is expected, and segment 2 is
        // never made.
        if (first.TimeID != number) continue;
        // MovementPath[i] is the point just before the segment's first waypoint. With the numbers
        // 1, 1, 2, segment 1 gets points 0, 1 and 2, and segment 2 gets points 2 and 3, so it
        // starts where segment 1 ended.
        PathTimeData segment{.Path = {MovementPath[i]},
                             .Time = first.TimeInSecond,
                             .OutTime = first.OutInScecond,
                             .Type = first.TweenType};
        // MovementPath begins with the start position, so its indices are higher by 1.
        for (std::size_t k = 0; k < BasePathControllers.size(); ++k)
            if (BasePathControllers[k].TimeID == number) segment.Path.push_back(MovementPath[k + 1]);
        PathTimeDataList.push_back(std::move(segment));
        ++number;
    }
}

// Starts the movements of the camera and of the point it looks at. In Curve mode,
// CameraScenePlaybackController moves the camera instead.
void CameraPatternController::RunOnce(CameraScenePlaybackController& track) {
    // Set before the return for Curve mode, so that RunPattern calls this method once per shot in
    // both modes.
    IsRunning = true;
    if (EngineType == CameraEngineType::Curve) return;

    track.StopTweens();
    if (!PathTimeDataList.empty()) {
        const PathTimeData& first = PathTimeDataList[0];
        Tween::MoveAlong(track.ThisCamera->Object(), first.Path, Timing(first.Time, first.Type));
        segmentPlayback = track.StartRoutine(PlaySegments(&track, PathTimeDataList));
    } else if (!BasePathControllers.empty()) {
        Tween::MoveAlong(track.ThisCamera->Object(), MovementPath, Timing(TimeInSeconds, TweenEasingType));
    }
    // The target moves along its whole path in one tween, even if the camera's path has segments.
    // With a single waypoint, it stays where SetTargets put it.
    if (TargetMovementPath.size() > 1)
        Tween::MoveAlong(track.TweenTargetObject, TargetMovementPath, Timing(TimeInSeconds, TweenEasingType));
}

void CameraPatternController::ResetPattern(CameraScenePlaybackController& track) {
    ElapsedTime = 0;
    track.StopTweens();
    for (auto& change : CameraFoVControllers) change.IsRunning = false;
    IsInitialize = false;
    IsRunning = false;
    // Stopping the tweens isn't enough: a routine that is still waiting would start the next
    // segment after the reset.
    segmentPlayback.Stop();
}

// Must run before Prepare, which copies these values into the paths and the track.
void CameraPatternController::MirrorSetting() {
    ThisStartingPosition = MatchMirror::Position(ThisStartingPosition);
    ThisCameraOffset = MatchMirror::Position(ThisCameraOffset);
    ThisTargetOffset = MatchMirror::Position(ThisTargetOffset);
    ThisTargetPosition = MatchMirror::Position(ThisTargetPosition);
    ThisStartingRotation = MatchMirror::Rotation(ThisStartingRotation);
    for (auto& waypoint : CameraTargetPathControllers) waypoint.CommonMirrorSetting();
    for (auto& waypoint : BasePathControllers) waypoint.CommonMirrorSetting();
}

}  // namespace game
