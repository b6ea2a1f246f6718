/*
 * Registers the component that gives a dialog access to its frame.
 */
#include "game/ui/dialog/DialogBaseHelper.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(DialogBaseHelper)

}  // namespace game
