#pragma once
#include "game/masterdata/item/ShopCategoryDatabase.h"

namespace game {

// A page of the shop on its banner.
struct ShopBannerData {
    int BannerId = 0;
    ShopCategoryMaster ShopCategoryData;
};

}  // namespace game
