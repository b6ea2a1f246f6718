#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/LoginBonusItemMaster.h"

namespace game {

// What a login campaign gives on which day.
class LoginBonusItemDatabase : public Database<LoginBonusItemMaster> {};

}  // namespace game
