#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ShopCategoryMaster.h"

namespace game {

// Categories of the shop.
class ShopCategoryDatabase : public Database<ShopCategoryMaster> {};

}  // namespace game
