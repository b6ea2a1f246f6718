#include "game/match/tracks/CameraScenePlaybackController.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

// Advances the current camera shot. When the shot ends, the next one starts in the same frame.
bool CameraScenePlaybackController::RunPatterns() {
    int count = static_cast<int>(ThisCameraPatternControllers.size());
    while (CurrentPatternIndex < count) {
        if (!ThisCameraPatternControllers[CurrentPatternIndex].RunPattern(*this)) return false;
        if (++CurrentPatternIndex == count) MatchManager().ExcutedPatternUpdate(true);
    }
    return true;
}

void CameraScenePlaybackController::ResetPatterns() {
    CurrentPatternIndex = 0;
    for (auto& pattern : ThisCameraPatternControllers) pattern.ResetPattern(*this);
}

void CameraScenePlaybackController::StopTweens() {
    if (ThisCamera) engine::Tween::StopAll(ThisCamera->Object());
    if (TweenTargetObject) engine::Tween::StopAll(TweenTargetObject);
    engine::Tween::StopAll(Object());  // stops the tweens of the field of view
}

void CameraScenePlaybackController::MirrorSetting() {
    for (auto& pattern : ThisCameraPatternControllers) pattern.MirrorSetting();
}

void CameraScenePlaybackController::UpdateMovement() {
    if (!LockAtTargetA || !ThisCamera) return;
    glm::vec3 a = LockAtTargetA->transform.Position();
    if (ThisEngineType == CameraEngineType::Curve) return Follow(a);
    if (!LockAtTargetB) return;
    glm::vec3 b = LockAtTargetB->transform.Position();
    ThisCamera->transform().LookAt(b + (a + TargetOffset - b) * std::clamp(Weight, 0.0f, 1.0f));
}

// Returns the height of the camera for a target at `point`. The closer the target is to the goal behind the
// camera, the higher the camera.
float CameraScenePlaybackController::GetY(glm::vec3 point) {
    return 3.87997f * std::exp(-0.0215069f * point.z);
}

void CameraScenePlaybackController::Follow(glm::vec3 target) {
    auto& camera = ThisCamera->transform();
    glm::vec3 aim = target + TargetOffset;
    glm::vec3 destination = glm::vec3(GetX(aim), GetY(aim), GetZ(aim)) + CameraOffset;
    float seconds = engine::Time::Delta();
    camera.SetPosition(glm::mix(camera.Position(), destination, std::min(1.0f, seconds * PositionalDamping)));
    glm::quat previousRotation = camera.Rotation();
    camera.LookAt(target);
    camera.SetRotation(
        glm::slerp(previousRotation, camera.Rotation(), std::min(1.0f, seconds * RotationalDamping)));
}

REGISTER_COMPONENT(CameraScenePlaybackController)

}  // namespace game
