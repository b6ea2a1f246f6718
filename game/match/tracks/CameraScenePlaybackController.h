#pragma once
#include "engine/draw/Camera.h"
#include "game/match/tracks/CameraPatternController.h"

namespace game {

// A scene's camera track: its shots one after another. It is the scene's clock: the scene ends with the last
// shot. While a shot runs, the camera is aimed once a frame.
class CameraScenePlaybackController : public engine::Component {
public:
    static constexpr float PositionalDamping = 10, RotationalDamping = 5;  // a second
    static constexpr float XConstant = 0.2f, ZDistance = 15;

    engine::Ptr<engine::Camera> ThisCamera;
    engine::Ptr<engine::SceneObject> TargetObject;       // looked at when a shot names nobody
    engine::Ptr<engine::SceneObject> TweenTargetObject;  // moved along the way of what is looked at
    std::vector<CameraPatternController> ThisCameraPatternControllers;
    int CurrentPatternIndex = 0;

    // As the running shot says.
    glm::vec3 CameraOffset{0}, TargetOffset{0};
    float Weight = 0;
    engine::Ptr<engine::SceneObject> LockAtTargetA, LockAtTargetB;
    CameraEngineType ThisEngineType = CameraEngineType::Tween;

    glm::vec3 ThisCameraPosition() const { return ThisCamera->transform().Position(); }
    float FieldOfView() const { return ThisCamera->FieldOfView; }
    void SetFieldOfView(float degrees) { ThisCamera->FieldOfView = degrees; }

    bool RunPatterns();  // one frame; true when the track has finished
    void UpdateMovement();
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
