#pragma once
#include <vector>

#include "engine/draw/ParticleEffect.h"
#include "game/core/Singleton.h"

namespace game {

// Emits sparks at the position of each touch, once per touch. The effect also works while the game is paused.
class TouchEffectController : public Singleton<TouchEffectController> {
public:
    void OnFrame() override;

private:
    void KeepSparksMoving();
    void EmitSparks(glm::vec2 screenPosition);

    // The parent of the particle effects. It is moved to the position of each touch.
    engine::Ptr<engine::SceneObject> ParticleParent;
    std::vector<engine::Ptr<engine::ParticleEffect>> Particles;
    bool Played = false;  // true if the sparks for the current touch have been emitted

    BOOST_DESCRIBE_CLASS(TouchEffectController, (Singleton<TouchEffectController>), (), (),
                         (ParticleParent, Particles))
};

}  // namespace game
