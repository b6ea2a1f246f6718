/*
 * Registers the component that turns pointer enter and exit callbacks into events.
 */
#include "game/ui/widgets/PointerArea.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(PointerArea)

}  // namespace game
