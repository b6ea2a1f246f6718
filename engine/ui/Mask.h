#pragma once
#include "engine/core/SceneObject.h"
#include "engine/resources/Texture.h"

namespace engine {

// Elements below its object are seen, and touched, only inside its rectangle; with a shape they are
// seen only as far as that sprite, spread over the rectangle like an image, is opaque.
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
