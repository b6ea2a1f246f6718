/*
 * Controls a list of animators together, skipping null entries. Pausing sets the time scale to 0
 * instead of stopping the motion, so the position is kept. Seeking restarts a motion and advances
 * it, and OnFrame loops finished motions by seeking to their start.
 */
#include "game/devtools/viewer/MVModelAnimationController.h"

#include <cmath>

#include "engine/core/Register.h"

namespace game {

void MVModelAnimationController::ToggleAnimation(bool isPlaying) {
    for (const auto& animator : AnimatorList)
        if (animator) animator->TimeScale = isPlaying ? 1 : 0;
}

void MVModelAnimationController::SkipAnimation(const std::string& name, float normalizedTime) {
    for (const auto& animator : AnimatorList) {
        // An animator whose model lacks the motion keeps its current one.
        const auto motion = animator ? animator->Motions->model->FindMotion(name) : nullptr;
        if (!motion) continue;

        animator->VariesLoopStart = false;
        animator->Stop();
        animator->Play(name);

        // While the animation is paused, its time scale is 0, so Advance would have no effect.
        const float timeScale = animator->TimeScale;
        animator->TimeScale = 1;
        // For a motion of length 40, a normalized time of 0.25 advances by 10.
        animator->Advance(static_cast<float>(motion->length) * normalizedTime);
        animator->TimeScale = timeScale;
    }
}

float MVModelAnimationController::NormalizedTime() const {
    for (const auto& animator : AnimatorList) {
        if (!animator) continue;
        const auto motion = animator->Motions->model->FindMotion(animator->PlayingMotion());
        // The first animator with a known motion decides. A played time of 50 at length 40 gives
        // 1.25, which wraps to 0.25.
        if (motion) return std::fmod(animator->PlayedTime() / static_cast<float>(motion->length), 1.0f);
    }
    return 0;
}

void MVModelAnimationController::OnFrame() {
    for (const auto& animator : AnimatorList) {
        // Paused animators are skipped, so that one moved to its end isn't restarted.
        const bool hasEnded = animator && animator->TimeScale > 0 && animator->IsFinished();
        if (hasEnded) SetAnimation(animator->PlayingMotion());
    }
}

REGISTER_COMPONENT(MVModelAnimationController)

}  // namespace game
