#pragma once
#include "engine/draw/Camera.h"
#include "game/match/tracks/CameraPatternController.h"

namespace game {

// The camera track of a scene: a sequence of shots. The scene ends with its last shot.
class CameraScenePlaybackController : public engine::Component {
public:
    static constexpr float PositionalDamping = 10, RotationalDamping = 5;  // per second
    static constexpr float XConstant = 0.2f, ZDistance = 15;

    engine::Ptr<engine::Camera> ThisCamera;
    // Default targets A and B of a shot. Target B moves along the shot's target waypoints.
    engine::Ptr<engine::SceneObject> TargetObject;
    engine::Ptr<engine::SceneObject> TweenTargetObject;
    std::vector<CameraPatternController> ThisCameraPatternControllers;
    int CurrentPatternIndex = 0;

    // Set by the current shot.
    glm::vec3 CameraOffset{0}, TargetOffset{0};
    float Weight = 0;
    engine::Ptr<engine::SceneObject> LockAtTargetA, LockAtTargetB;
    CameraEngineType ThisEngineType = CameraEngineType::Tween;

    glm::vec3 ThisCameraPosition() const { return ThisCamera->transform().Position(); }
    float FieldOfView() const { return ThisCamera->FieldOfView; }
    void SetFieldOfView(float degrees) { ThisCamera->FieldOfView = degrees; }

    bool RunPatterns();     // advances by one frame; returns true when finished
    void UpdateMovement();  // aims the camera; called every frame during a shot
    void ResetPatterns();
    void StopPlay() { ResetPatterns(); }
    void StopTweens();
    void MirrorSetting();

    static float GetX(glm::vec3 point) { return point.x * (1 - XConstant); }
    static float GetY(glm::vec3 point);
    static float GetZ(glm::vec3 point) { return point.z - ZDistance; }

private:
    void Follow(glm::vec3 target);

    BOOST_DESCRIBE_CLASS(CameraScenePlaybackController, (engine::Component),
                         (ThisCamera, TargetObject, TweenTargetObject, ThisCameraPatternControllers), (), ())
};

}  // namespace game
