#pragma once
#include <vector>

#include "engine/draw/ParticleEffect.h"
#include "game/core/Singleton.h"

namespace game {

// Sparks where the player touches any screen, once for each touch. They fly on while the game's time stands
// still.
class TouchEffectController : public Singleton<TouchEffectController> {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::SceneObject> ParticleParent;  // moves to the touch
    std::vector<engine::Ptr<engine::ParticleEffect>> Particles;
    bool Played = false;  // for the touch that is down now

    BOOST_DESCRIBE_CLASS(TouchEffectController, (Singleton<TouchEffectController>), (), (),
                         (ParticleParent, Particles))
};

}  // namespace game
