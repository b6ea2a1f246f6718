/*
 * Registers the component whose ToggleObject inverts the target's own active flag.
 */
#include "game/ui/widgets/WrapperContentsOnOffButton.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(WrapperContentsOnOffButton)

}  // namespace game
