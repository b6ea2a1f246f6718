#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/LoginBonusItemMaster.h"

namespace game {

// The rewards of each login bonus campaign, by day.
class LoginBonusItemDatabase : public Database<LoginBonusItemMaster> {};

}  // namespace game
