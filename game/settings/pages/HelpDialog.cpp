/*
 * Registers the help dialog as a component; its behaviour comes from WebviewDialog.
 */
#include "game/settings/pages/HelpDialog.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(HelpDialog)

}  // namespace game
