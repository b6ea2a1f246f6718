#pragma once
#include "engine/core/Component.h"
#include "engine/draw/QuadBuffer.h"

namespace engine {

class Camera;

// A texture over the whole picture of the camera beside it: shows there what another camera has drawn, at any
// size.
class ScreenPicture : public Component {
public:
    TextureRef Texture;

    static void PaintAll(const engine::Camera* camera);

private:
    QuadBuffer quads;

    BOOST_DESCRIBE_CLASS(ScreenPicture, (Component), (Texture), (), ())
};

}  // namespace engine
