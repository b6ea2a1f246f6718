#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/LoginBonusMaster.h"

namespace game {

// Campaigns that give players a bonus for logging in.
class LoginBonusDatabase : public Database<LoginBonusMaster> {};

}  // namespace game
