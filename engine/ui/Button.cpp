/*
 * Registers the button component, whose behaviour is defined inline in its class.
 */
#include "engine/ui/Button.h"

#include "engine/core/Register.h"

namespace engine {

REGISTER_COMPONENT(Button)

}  // namespace engine
