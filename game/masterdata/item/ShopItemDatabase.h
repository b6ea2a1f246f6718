#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ShopItemMaster.h"

namespace game {

// Contents of the item sets in the shop.
class ShopItemDatabase : public Database<ShopItemMaster> {};

}  // namespace game
