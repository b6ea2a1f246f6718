#pragma once
#include "engine/draw/Camera.h"

namespace game {

// The sparkle over emblems, drawn once for all that show it.
class EmblemEffectController : public engine::Component {
public:
    void Play();  // from its beginning
    void Stop();
    engine::TextureRef Picture() const { return Camera->Target; }

private:
    engine::Ptr<engine::Camera> Camera;

    BOOST_DESCRIBE_CLASS(EmblemEffectController, (engine::Component), (), (), (Camera))
};

}  // namespace game
