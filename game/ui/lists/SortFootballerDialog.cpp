/*
 * Registers the footballer sort dialog as a component with the engine.
 */
#include "game/ui/lists/SortFootballerDialog.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(SortFootballerDialog)

}  // namespace game
