#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ShopItemSetMaster.h"

namespace game {

// Item sets in the shop, with their prices.
class ShopItemSetDatabase : public Database<ShopItemSetMaster> {};

}  // namespace game
