#pragma once
#include "engine/draw/Camera.h"
#include "game/match/tracks/CameraPatternController.h"

namespace game {

// The camera track of a match scene: a sequence of shots. The scene ends with its last shot.
class CameraScenePlaybackController : public engine::Component {
public:
    // Rates at which the camera approaches its target position and rotation in Curve mode, per second.
    static constexpr float PositionalDamping = 10, RotationalDamping = 5;
    static constexpr float XConstant = 0.2f, ZDistance = 15;

    engine::Ptr<engine::Camera> ThisCamera;
    // The camera's default look-at targets, for shots that don't specify others. TweenTargetObject can move
    // during a shot.
    engine::Ptr<engine::SceneObject> TargetObject;
    engine::Ptr<engine::SceneObject> TweenTargetObject;
    std::vector<CameraPatternController> ThisCameraPatternControllers;
    int CurrentPatternIndex = 0;

    // How the camera moves and where it looks during the current shot
    glm::vec3 CameraOffset{0}, TargetOffset{0};
    float Weight = 0;
    engine::Ptr<engine::SceneObject> LockAtTargetA, LockAtTargetB;
    CameraEngineType ThisEngineType = CameraEngineType::Tween;

    glm::vec3 ThisCameraPosition() const { return ThisCamera->transform().Position(); }
    // The vertical field of view of the current shot, in degrees. On tall screens, the camera's actual field
    // of view is larger.
    float FieldOfView() const { return fieldOfView; }
    void SetFieldOfView(float degrees);

    bool RunPatterns();     // advances the camera by one frame; returns true when the last shot has ended
    void UpdateMovement();  // aims the camera at its targets; called every frame during a shot
    void ResetPatterns();
    void StopPlay() { ResetPatterns(); }
    void StopTweens();
    void MirrorSetting();

    // Return the coordinates of the place from which the camera follows an object at `point`, in Curve mode.
    static float GetX(glm::vec3 point) { return point.x * (1 - XConstant); }
    static float GetY(glm::vec3 point);
    static float GetZ(glm::vec3 point) { return point.z - ZDistance; }

private:
    void FitToScreen();
    void Follow(glm::vec3 target);

    float fieldOfView = 60;

    BOOST_DESCRIBE_CLASS(CameraScenePlaybackController, (engine::Component),
                         (ThisCamera, TargetObject, TweenTargetObject, ThisCameraPatternControllers), (), ())
};

}  // namespace game
