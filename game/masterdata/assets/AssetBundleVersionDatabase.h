#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/AssetBundleVersionAndroidMaster.h"

namespace game {

// The bundles of the asset host with their versions and download groups. Their order is that of the download.
class AssetBundleVersionDatabase : public Database<AssetBundleVersionAndroidMaster> {
public:
    static const MasterRowsRef& GetDic() { return Table().GetIntAllServerList(); }
};

}  // namespace game
