/*
 * Setting a shape, even an equal one, increments the shared Transform::treeVersion.
 */
#include "engine/ui/Mask.h"

#include "engine/core/Register.h"

namespace engine {

void Mask::SetShape(SpriteRef shape) {
    Shape = std::move(shape);
    ++Transform::treeVersion;
}

REGISTER_COMPONENT(Mask)

}  // namespace engine
