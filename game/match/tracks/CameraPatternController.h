#pragma once
#include <optional>

#include "engine/core/Routine.h"
#include "game/match/tracks/MatchPatternBase.h"

namespace game {

class CameraScenePlaybackController;

// A waypoint of the camera. Waypoints can be grouped into segments. The first waypoint of a segment defines
// the duration and easing of the segment, and the pause before the segment.
struct CameraPathController : MatchPathBase {
    int TimeID = 0;          // number of the path segment that contains the waypoint, from 1; 0: none
    float TimeInSecond = 0;  // duration of the segment
    float OutInScecond = 0;  // seconds that the camera pauses before the segment
    EasingType TweenType = EasingType::Linear;
};
BOOST_DESCRIBE_STRUCT(CameraPathController, (MatchPathBase), (TimeID, TimeInSecond, OutInScecond, TweenType))

// A waypoint of the camera's look-at target.
struct CameraTargetPathController : MatchPathBase {};
BOOST_DESCRIBE_STRUCT(CameraTargetPathController, (MatchPathBase), ())

// A change of the camera's field of view.
struct CameraFoVController {
    std::string FoVName;
    float TargetFoV = 60;
    float TimeInSeconds = 0;
    float DelayInSeconds = 0;  // time between the start of the camera pattern and this zoom

    bool IsRunning = false;  // the zoom has started

    void RunOnce(CameraScenePlaybackController& track);  // starts the zoom, unless it has already started
};
BOOST_DESCRIBE_STRUCT(CameraFoVController, (), (FoVName, TargetFoV, TimeInSeconds, DelayInSeconds))

// A camera shot: the path, targets and field of view of the camera, and the sounds and UI animations that
// start during the shot.
struct CameraPatternController : MatchPatternBase {
    static constexpr int FinishFrameWait = 1;  // number of additional frames at the end of each shot

    CameraEngineType EngineType = CameraEngineType::Tween;
    EasingType TweenEasingType = EasingType::Linear;
    glm::vec3 ThisTargetPosition{0};
    float StartingFieldOfView = 60;
    std::optional<std::vector<MatchPatternUIAnimationData>> UIAnimationDatas;
    std::vector<MatchSoundData> SoundDatas;
    float TextStartTime = 0;
    glm::vec3 ThisCameraOffset{0}, ThisTargetOffset{0};
    // If set, replaces the default look-at target A of this and the following shots.
    engine::Ptr<engine::SceneObject> TargetObject;
    DirectionTargetType TargetTypeA = DirectionTargetType::DefaultObject;
    BodyTargetType SelectBodyA = BodyTargetType::Body;
    DirectionTargetType TargetTypeB = DirectionTargetType::DefaultObject;
    BodyTargetType SelectBodyB = BodyTargetType::Body;
    std::vector<CameraPathController> BasePathControllers;
    std::vector<CameraTargetPathController> CameraTargetPathControllers;
    std::vector<CameraFoVController> CameraFoVControllers;
    float Weight = 0;  // where the camera looks, from 0 (target B) to 1 (target A)

    struct PathTimeData {
        std::vector<glm::vec3> Path;
        float Time = 0, OutTime = 0;  // duration of the segment and of the pause before it, in seconds
        EasingType Type = EasingType::Linear;
    };

    // Advances the camera by one frame. Returns true when the shot has ended.
    bool RunPattern(CameraScenePlaybackController& track);
    void ResetPattern(CameraScenePlaybackController& track);
    void MirrorSetting();

private:
    void Prepare(CameraScenePlaybackController& track);
    void MakePaths(const CameraScenePlaybackController& track);
    void MakeSegments();
    void PlaceCamera(CameraScenePlaybackController& track) const;
    void SetTargets(CameraScenePlaybackController& track) const;
    void RunOnce(CameraScenePlaybackController& track);

    bool IsRunning = false;  // the camera movement has started
    int FrameWait = FinishFrameWait;
    std::vector<glm::vec3> TargetMovementPath;
    std::vector<PathTimeData> PathTimeDataList;
    engine::RoutineHandle segmentPlayback;
};
BOOST_DESCRIBE_STRUCT(CameraPatternController, (MatchPatternBase),
                      (EngineType, TweenEasingType, ThisTargetPosition, StartingFieldOfView, UIAnimationDatas,
                       SoundDatas, TextStartTime, ThisCameraOffset, ThisTargetOffset, TargetObject,
                       TargetTypeA, SelectBodyA, TargetTypeB, SelectBodyB, BasePathControllers,
                       CameraTargetPathControllers, CameraFoVControllers, Weight))

}  // namespace game
