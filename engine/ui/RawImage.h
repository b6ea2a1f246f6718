#pragma once
#include <glm/vec4.hpp>

#include "engine/resources/Texture.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Displays a texture, or a part of it, in its whole rectangle. Used for downloaded images and render
// textures.
class RawImage : public Graphic {
public:
    const TextureRef& GetTexture() const { return Texture; }
    void SetTexture(TextureRef texture);
    // Sets the visible part of the texture: lower left corner (x, y) and size (z, w), as fractions of the
    // texture. The part may extend beyond the texture if Texture::isRepeating is set.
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
