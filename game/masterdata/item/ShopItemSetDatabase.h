#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ShopItemSetMaster.h"

namespace game {

// What the shop sells, and for how much.
class ShopItemSetDatabase : public Database<ShopItemSetMaster> {};

}  // namespace game
