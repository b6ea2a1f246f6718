/*
 * Registers CommonBackgroundController as a component; its methods are defined in the header.
 */
#include "game/ui/CommonBackgroundController.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(CommonBackgroundController)

}  // namespace game
