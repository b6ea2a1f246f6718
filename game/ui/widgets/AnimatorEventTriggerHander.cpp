/*
 * Registers the component that forwards a clip's end to a stored callback.
 */
#include "game/ui/widgets/AnimatorEventTriggerHander.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(AnimatorEventTriggerHander)

}  // namespace game
