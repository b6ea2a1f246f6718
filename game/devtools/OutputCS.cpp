/*
 * Registers the settings component, which holds data and has no methods.
 */
#include "game/devtools/OutputCS.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(OutputCS)

}  // namespace game
