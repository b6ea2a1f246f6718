/*
 * Registers the component, which adds no behaviour of its own to Singleton.
 */
#include "game/ui/TouchEffectController.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(TouchEffectController)

}  // namespace game
