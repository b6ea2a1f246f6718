#pragma once
#include <glm/vec4.hpp>

#include "engine/resources/Texture.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Shows a texture, or a part of it, over its whole rectangle: downloaded pictures, what a camera drew.
class RawImage : public Graphic {
public:
    void SetTexture(TextureRef texture);
    // x, y, width, height as shares of the texture, from its lower left corner; beyond it, it repeats if the
    // texture does.
    void SetUvRect(glm::vec4 rect);
    void SetNativeSize();

protected:
    void Build(UiMesh& mesh) const override;

private:
    TextureRef Texture;
    glm::vec4 UvRect{0, 0, 1, 1};

    BOOST_DESCRIBE_CLASS(RawImage, (Graphic), (), (), (Texture, UvRect))
};

}  // namespace engine
