#include "game/match/tracks/CameraScenePlaybackController.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

// The next shot has its first frame at once.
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
    engine::Tween::StopAll(Object());  // the lens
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

// Higher the nearer play is to the goal behind it.
float CameraScenePlaybackController::GetY(glm::vec3 point) {
    return 3.87997f * std::exp(-0.0215069f * point.z);
}

void CameraScenePlaybackController::Follow(glm::vec3 target) {
    auto& camera = ThisCamera->transform();
    glm::vec3 aim = target + TargetOffset, wanted = glm::vec3(GetX(aim), GetY(aim), GetZ(aim)) + CameraOffset;
    float seconds = engine::Time::Delta();
    camera.SetPosition(glm::mix(camera.Position(), wanted, std::min(1.0f, seconds * PositionalDamping)));
    glm::quat before = camera.Rotation();
    camera.LookAt(target);
    camera.SetRotation(glm::slerp(before, camera.Rotation(), std::min(1.0f, seconds * RotationalDamping)));
}

REGISTER_COMPONENT(CameraScenePlaybackController)

}  // namespace game
