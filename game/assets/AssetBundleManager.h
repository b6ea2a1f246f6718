#pragma once
#include "game/core/Singleton.h"

namespace game {

// Assets that are downloaded after the start.
class AssetBundleManager : public Singleton<AssetBundleManager> {
public:
    enum class ProcessStateType { None = 0 };

    void Initialize() {}

    ProcessStateType ProcessState = ProcessStateType::None;
    int DownloadPartitionCount = 0;
    int DownloadPartitionProgress = 0;

    BOOST_DESCRIBE_CLASS(AssetBundleManager, (Singleton<AssetBundleManager>), (), (), ())
};

}  // namespace game
