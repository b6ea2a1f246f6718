/*
 * Registers TouchArea as a component; its behaviour is inherited from Graphic.
 */
#include "engine/ui/TouchArea.h"

#include "engine/core/Register.h"

namespace engine {

REGISTER_COMPONENT(TouchArea)

}  // namespace engine
