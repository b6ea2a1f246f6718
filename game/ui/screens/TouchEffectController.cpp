#include "game/ui/screens/TouchEffectController.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/core/TouchUtil.h"

namespace game {

void TouchEffectController::OnFrame() {
    for (const auto& effect : Particles) {
        if (engine::Time::Scale() <= 0)
            effect->Advance(engine::Time::UnscaledDelta(), false);
        else if (effect->IsPaused())
            effect->Play();
    }
    if (!TouchUtil::GetTouch()) {
        Played = false;
        return;
    }
    if (Played) return;
    Played = true;
    auto position = engine::Canvas::ScreenToRect(ParticleParent->Parent(), glm::vec2(TouchUtil::GetPos()));
    if (!position) return;
    ParticleParent->transform.SetLocalPosition({*position, ParticleParent->transform.LocalPosition().z});
    for (const auto& effect : Particles) effect->Advance(engine::Time::UnscaledDelta(), true);
}

REGISTER_COMPONENT(TouchEffectController)

}  // namespace game
