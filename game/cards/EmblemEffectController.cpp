/*
 * Restarts or stops all particle effects below its object together.
 */
#include "game/cards/EmblemEffectController.h"

#include "engine/core/Register.h"
#include "engine/draw/ParticleEffect.h"

namespace game {

void EmblemEffectController::Play() {
    Stop();
    for (const auto& particles : Object()->GetAllInChildren<engine::ParticleEffect>(true)) {
        // Clearing first lets the effect start again without particles from the previous run.
        particles->Clear();
        particles->Play();
    }
}

void EmblemEffectController::Stop() {
    for (const auto& particles : Object()->GetAllInChildren<engine::ParticleEffect>(true)) particles->Stop();
}

REGISTER_COMPONENT(EmblemEffectController)

}  // namespace game
