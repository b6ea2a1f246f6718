#pragma once
#include "engine/core/SceneObject.h"
#include "engine/resources/Texture.h"

namespace engine {

// Clips the descendants of its object to its rectangle, for drawing and for touches. Shape is an optional
// alpha mask: a sprite that fills the rectangle and hides the descendants where it is transparent.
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
