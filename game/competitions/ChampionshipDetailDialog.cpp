/*
 * Registers the dialog with the championship rules as an engine component.
 */
#include "game/competitions/ChampionshipDetailDialog.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(ChampionshipDetailDialog)

}  // namespace game
