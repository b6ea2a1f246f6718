/*
 * Collects the particle effects below its object on creation, stops them on request, and from then
 * on checks in each frame whether one still plays.
 */
#include "game/match/playback/ParticleActiveController.h"

#include <algorithm>

#include "engine/core/Register.h"

namespace game {

void ParticleActiveController::OnCreated() {
    Particles = Object()->GetAllInChildren<engine::ParticleEffect>(true);
}

void ParticleActiveController::DestroyRequest() {
    IsDestroyRequest = true;
    for (const auto& particles : Particles) particles->Stop();
}

void ParticleActiveController::OnFrame() {
    if (!IsDestroyRequest) return;
    const bool isVisible = std::any_of(Particles.begin(), Particles.end(), [](const auto& particles) {
        return particles && particles->IsPlaying();
    });
    // Without any effects, this happens in the first frame after the request.
    if (!isVisible) engine::Destroy(Object());
}

REGISTER_COMPONENT(ParticleActiveController)

}  // namespace game
