#include "game/match/tracks/CameraScenePlaybackController.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

// Advances the current camera shot. When the shot ends, the next one starts in the same frame.
bool CameraScenePlaybackController::RunPatterns() {
    const int count = static_cast<int>(ThisCameraPatternControllers.size());
    while (CurrentPatternIndex < count) {
        const bool hasEnded = ThisCameraPatternControllers[CurrentPatternIndex].RunPattern(*this);
        if (!hasEnded) return false;
        ++CurrentPatternIndex;
        if (CurrentPatternIndex == count) MatchManager().ExcutedPatternUpdate(true);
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

void CameraScenePlaybackController::SetFieldOfView(float degrees) {
    fieldOfView = degrees;
    FitToScreen();
}

// On screens that are taller than wide, extends the view vertically, so that footballers at the sides aren't
// cut off.
void CameraScenePlaybackController::FitToScreen() {
    ThisCamera->FieldOfView = fieldOfView;
    const float aspect = engine::Screen::Aspect();
    if (aspect >= 1) return;
    const float slope = std::tan(glm::radians(fieldOfView) / 2) / aspect;
    ThisCamera->FieldOfView = glm::degrees(2 * std::atan(slope));
}

// Aims the camera at its targets. In Curve mode, also moves it.
void CameraScenePlaybackController::UpdateMovement() {
    if (!LockAtTargetA || !ThisCamera) return;
    FitToScreen();  // the player may have resized the window
    const glm::vec3 targetA = LockAtTargetA->transform.Position();
    if (ThisEngineType == CameraEngineType::Curve) {
        Follow(targetA);
        return;
    }

    if (!LockAtTargetB) return;
    const glm::vec3 targetB = LockAtTargetB->transform.Position();
    const float weight = std::clamp(Weight, 0.0f, 1.0f);
    ThisCamera->transform().LookAt(targetB + (targetA + TargetOffset - targetB) * weight);
}

// Returns the height from which the camera follows an object at `point`. The closer the object is to the goal
// behind the camera, the higher the camera.
float CameraScenePlaybackController::GetY(glm::vec3 point) {
    constexpr float heightAtCentre = 3.87997f, decay = 0.0215069f;
    return heightAtCentre * std::exp(-decay * point.z);
}

// Moves the camera a little closer to the place from which it can best show the target, and turns it towards
// the target.
void CameraScenePlaybackController::Follow(glm::vec3 target) {
    auto& camera = ThisCamera->transform();
    const float seconds = engine::Time::Delta();
    const float moveFraction = std::min(1.0f, seconds * PositionalDamping);
    const float turnFraction = std::min(1.0f, seconds * RotationalDamping);

    const glm::vec3 aimPoint = target + TargetOffset;
    const glm::vec3 viewpoint(GetX(aimPoint), GetY(aimPoint), GetZ(aimPoint));
    const glm::vec3 destination = viewpoint + CameraOffset;
    camera.SetPosition(glm::mix(camera.Position(), destination, moveFraction));

    const glm::quat previousRotation = camera.Rotation();
    camera.LookAt(target);
    camera.SetRotation(glm::slerp(previousRotation, camera.Rotation(), turnFraction));
}

REGISTER_COMPONENT(CameraScenePlaybackController)

}  // namespace game
