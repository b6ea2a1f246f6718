#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/AssetBundleVersionAndroidMaster.h"

namespace game {

// The bundles on the asset host, with their versions and download groups. Rows are in download order.
class AssetBundleVersionDatabase : public Database<AssetBundleVersionAndroidMaster> {
public:
    static const MasterRowsRef& GetDic() { return Table().GetIntAllServerList(); }
};

}  // namespace game
