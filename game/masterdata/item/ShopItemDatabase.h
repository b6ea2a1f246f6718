#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ShopItemMaster.h"

namespace game {

// The items that are sold in one set.
class ShopItemDatabase : public Database<ShopItemMaster> {};

}  // namespace game
