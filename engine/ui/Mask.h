#pragma once
#include "engine/core/SceneObject.h"
#include "engine/resources/Texture.h"

namespace engine {

// Clips the descendants of its object to its rectangle, for drawing and for touches. If the mask has a shape,
// the opacity of the descendants is also multiplied by that of the shape: a sprite that is stretched over the
// rectangle like an image.
class Mask : public Component {
public:
    const SpriteRef& GetShape() const { return Shape; }
    void SetShape(SpriteRef shape);

    void OnEnabled() override { ++Transform::treeVersion; }
    void OnDisabled() override { ++Transform::treeVersion; }
    void OnFieldsChanged() override { ++Transform::treeVersion; }

private:
    SpriteRef Shape;

    BOOST_DESCRIBE_CLASS(Mask, (Component), (), (), (Shape))
};

}  // namespace engine
