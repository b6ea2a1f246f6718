#include "game/ui/CommonHeaderController.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(CommonHeaderController)

}  // namespace game
