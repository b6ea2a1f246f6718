#include "game/devtools/viewer/MVModelAnimationController.h"

#include <cmath>
#include <utility>

#include "engine/core/Register.h"

namespace game {

void MVModelAnimationController::ToggleAnimation(bool isPlaying) {
    for (const auto& animator : AnimatorList)
        if (animator) animator->TimeScale = isPlaying ? 1 : 0;
}

void MVModelAnimationController::SkipAnimation(const std::string& name, float normalizedTime) {
    for (const auto& animator : AnimatorList) {
        auto motion = animator ? animator->Motions->model->FindMotion(name) : nullptr;
        if (!motion) continue;
        animator->VariesLoopStart = false;
        animator->Stop();
        animator->Play(name);
        const float timeScale = std::exchange(animator->TimeScale, 1);
        animator->Advance(static_cast<float>(motion->length) * normalizedTime);
        animator->TimeScale = timeScale;
    }
}

float MVModelAnimationController::NormalizedTime() const {
    for (const auto& animator : AnimatorList)
        if (auto motion = animator ? animator->Motions->model->FindMotion(animator->Playing()) : nullptr)
            return std::fmod(animator->PlayedTime() / static_cast<float>(motion->length), 1.0f);
    return 0;
}

void MVModelAnimationController::OnFrame() {
    for (const auto& animator : AnimatorList)
        if (animator && animator->TimeScale > 0 && animator->IsFinished()) SetAnimation(animator->Playing());
}

REGISTER_COMPONENT(MVModelAnimationController)

}  // namespace game
