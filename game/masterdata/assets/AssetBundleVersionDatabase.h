#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/AssetBundleVersionAndroidMaster.h"

namespace game {

// The bundles of the asset host with their versions and download groups.
class AssetBundleVersionDatabase : public Database<AssetBundleVersionAndroidMaster> {};

}  // namespace game
