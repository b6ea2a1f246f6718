#pragma once
#include "engine/core/Component.h"
#include "engine/draw/QuadBuffer.h"

namespace engine {

class Camera;

// Fills the view of the camera on the same object with a texture, for example with the output of another
// camera that renders at a lower resolution.
class FullscreenTexture : public Component {
public:
    TextureRef Texture;

    static void PaintAll(const engine::Camera* camera);

private:
    void Build();

    QuadBuffer quads;

    BOOST_DESCRIBE_CLASS(FullscreenTexture, (Component), (Texture), (), ())
};

}  // namespace engine
