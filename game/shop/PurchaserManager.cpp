#include "game/shop/PurchaserManager.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(PurchaserManager)

}  // namespace game
