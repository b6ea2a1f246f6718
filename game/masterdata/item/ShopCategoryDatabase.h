#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ShopCategoryMaster.h"

namespace game {

// The categories of the shop, each with its banner and its sale period.
class ShopCategoryDatabase : public Database<ShopCategoryMaster> {};

}  // namespace game
