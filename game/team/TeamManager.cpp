/*
 * Registers TeamManager as a component and does nothing else.
 */
#include "game/team/TeamManager.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(TeamManager)

}  // namespace game
