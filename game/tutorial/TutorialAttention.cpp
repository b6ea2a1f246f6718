/*
 * Registers the component, which holds references but has no behaviour.
 */
#include "game/tutorial/TutorialAttention.h"

#include "engine/core/Register.h"

namespace game {
REGISTER_COMPONENT(TutorialAttention)
}  // namespace game
