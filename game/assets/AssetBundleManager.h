#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/resources/Texture.h"
#include "game/core/Singleton.h"

namespace game {

enum class AssetBundleLoadType { START, COMMON, LANGUAGE };

// Assets that are downloaded after the start.
class AssetBundleManager : public Singleton<AssetBundleManager> {
public:
    enum class ProcessStateType { None = 0 };

    void Initialize() {}
    void CacheClear(const std::string&) {}  // forgets what that set of bundles has downloaded

    // Loads the asset at a path like "icon/item/coins_m.png" for an object, and tells it once it is there; an
    // object that has gone meanwhile hears nothing. T is SpriteRef now.
    template <class T>
    engine::Routine LoadAsset(AssetBundleLoadType type, std::string basePath,
                              engine::Ptr<engine::SceneObject> settingObject,
                              engine::Action<T> callbackOnFinished, engine::Action<> callbackOnFailed);

    ProcessStateType ProcessState = ProcessStateType::None;
    int DownloadPartitionCount = 0;
    int DownloadPartitionProgress = 0;

    BOOST_DESCRIBE_CLASS(AssetBundleManager, (Singleton<AssetBundleManager>), (), (), ())
};

}  // namespace game
