#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterHomeBannerMaster.h"

namespace game {

// Banners on the home screen.
class MasterHomeBannerDatabase : public Database<MasterHomeBannerMaster> {};

}  // namespace game
