/*
 * Copies the player's vitality values into the header's fields. They are a snapshot, so later
 * changes need another call to UpdateHeaderDate.
 */
#include "game/ui/CommonHeaderController.h"

#include "engine/core/Register.h"
#include "game/net/UserDataManager.h"

namespace game {

void CommonHeaderController::UpdateHeaderDate() {
    const auto& player = UserDataManager::Instance();
    NowVitality = player->GetNowVitality();
    MaxVitality = player->GetMaxVitality();
    MaxVitalityTime = player->GetMaxVitalityTime();
}

REGISTER_COMPONENT(CommonHeaderController)

}  // namespace game
