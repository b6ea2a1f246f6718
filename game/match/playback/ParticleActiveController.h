#pragma once
#include <vector>

#include "engine/draw/ParticleEffect.h"

namespace game {

// Lets an effect burn out before it disappears.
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
