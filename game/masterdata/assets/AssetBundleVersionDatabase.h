#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/AssetBundleVersionAndroidMaster.h"

namespace game {

// The asset bundles that the client can download, with their versions and download groups. Rows are in
// download order.
class AssetBundleVersionDatabase : public Database<AssetBundleVersionAndroidMaster> {
public:
    static const MasterRowsRef& GetDic() { return Table().GetIntAllServerList(); }
};

}  // namespace game
