/*
 * Turns the start of each touch into one burst of sparks at the touched point. OnFrame first keeps
 * the existing sparks moving, then compares the touch state with Played, which holds the state of
 * the previous frame. Only a change from no touch to touch reaches EmitSparks, so holding or
 * dragging a finger adds nothing.
 */
#include "game/ui/screens/TouchEffectController.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/core/TouchUtil.h"

namespace game {

void TouchEffectController::OnFrame() {
    KeepSparksMoving();

    const bool isTouching = TouchUtil::GetTouch();
    const bool isNewTouch = isTouching && !Played;
    Played = isTouching;
    if (isNewTouch) EmitSparks(glm::vec2(TouchUtil::GetPos()));
}

// Advances the sparks manually while the game is paused. Resumes them afterwards, because Advance pauses
// them.
void TouchEffectController::KeepSparksMoving() {
    for (const auto& effect : Particles) {
        if (engine::Time::Scale() <= 0)
            effect->Advance(engine::Time::UnscaledDelta(), false);
        else if (effect->IsPaused())
            effect->Play();
    }
}

void TouchEffectController::EmitSparks(glm::vec2 screenPosition) {
    auto position = engine::Canvas::ScreenToRect(ParticleParent->Parent(), screenPosition);
    if (!position) return;
    ParticleParent->transform.SetLocalPosition({*position, ParticleParent->transform.LocalPosition().z});
    // Advance leaves the effects paused here too. The next OnFrame resumes them through
    // KeepSparksMoving, or advances them by hand if time is stopped.
    for (const auto& effect : Particles) effect->Advance(engine::Time::UnscaledDelta(), true);
}

REGISTER_COMPONENT(TouchEffectController)

}  // namespace game
