#pragma once
#include <glm/vec4.hpp>

#include "engine/resources/Texture.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Displays a texture, or a part of it, in its whole rectangle. Used for downloaded images and render
// textures.
class RawImage : public Graphic {
public:
    void SetTexture(TextureRef texture);
    // Sets the visible part of the texture: x, y, width and height as fractions, from its lower left corner.
    // Outside of the range 0 to 1, the texture is repeated if its isRepeating is set.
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
