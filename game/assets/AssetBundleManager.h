#pragma once
#include <string>

#include "game/core/Singleton.h"

namespace game {

// Assets that are downloaded after the start.
class AssetBundleManager : public Singleton<AssetBundleManager> {
public:
    enum class ProcessStateType { None = 0 };

    void Initialize() {}
    void CacheClear(const std::string&) {}  // forgets what that set of bundles has downloaded

    ProcessStateType ProcessState = ProcessStateType::None;
    int DownloadPartitionCount = 0;
    int DownloadPartitionProgress = 0;

    BOOST_DESCRIBE_CLASS(AssetBundleManager, (Singleton<AssetBundleManager>), (), (), ())
};

}  // namespace game
