#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterRegionConfigMaster.h"

namespace game {

// The features that are available in each region of the world, for example legal notices in the shop.
class MasterRegionConfigDatabase : public Database<MasterRegionConfigMaster> {};

}  // namespace game
