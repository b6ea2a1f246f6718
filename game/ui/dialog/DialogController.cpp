#include "game/ui/dialog/DialogController.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(DialogController)

}  // namespace game
