#pragma once
#include "engine/draw/Camera.h"

namespace game {

// The sparkle effect on emblems. It is rendered to a texture that all emblems share.
class EmblemEffectController : public engine::Component {
public:
    void Play();  // restarts the effect
    void Stop();
    engine::TextureRef Texture() const { return Camera->Target; }

private:
    engine::Ptr<engine::Camera> Camera;

    BOOST_DESCRIBE_CLASS(EmblemEffectController, (engine::Component), (), (), (Camera))
};

}  // namespace game
