#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterRegionConfigMaster.h"

namespace game {

// Settings that differ by region.
class MasterRegionConfigDatabase : public Database<MasterRegionConfigMaster> {};

}  // namespace game
