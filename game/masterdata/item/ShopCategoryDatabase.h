#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ShopCategoryMaster.h"

namespace game {

// The categories of the shop, each with its banner and the period in which it is on sale.
class ShopCategoryDatabase : public Database<ShopCategoryMaster> {};

}  // namespace game
