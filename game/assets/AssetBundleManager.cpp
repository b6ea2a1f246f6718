#include "game/assets/AssetBundleManager.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(AssetBundleManager)

}  // namespace game
