/*
 * Registers the component; the class adds no behaviour to its singleton base.
 */
#include "game/extras/FacebookManager.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(FacebookManager)

}  // namespace game
