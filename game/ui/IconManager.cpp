/*
 * Registers IconManager as a component; its Initialize does nothing.
 */
#include "game/ui/IconManager.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(IconManager)

}  // namespace game
