/*
 * Hands the downloaded master data to StoreTables, if one is set.
 */
#include "game/net/AccountMessages.h"

#include "game/ui/screens/GameManager.h"

namespace game {

bool MessageGetMasterData::ProcessReply() {
    return !StoreTables || StoreTables(GameManager::Instance()->MasterBinaryData);
}

}  // namespace game
