#pragma once
#include <vector>

#include "engine/draw/ParticleEffect.h"

namespace game {

// Stops an effect on request, and destroys it when its last particles have faded.
class ParticleActiveController : public engine::Component {
public:
    void DestroyRequest();

    void OnCreated() override;
    void OnFrame() override;

private:
    std::vector<engine::Ptr<engine::ParticleEffect>> Particles;
    bool IsDestroyRequest = false;

    BOOST_DESCRIBE_CLASS(ParticleActiveController, (engine::Component), (), (), ())
};

}  // namespace game
