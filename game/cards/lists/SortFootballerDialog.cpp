/*
 * Registers the dialog for sorting footballers as an engine component.
 */
#include "game/cards/lists/SortFootballerDialog.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(SortFootballerDialog)

}  // namespace game
