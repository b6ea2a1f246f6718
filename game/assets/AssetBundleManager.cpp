#include "game/assets/AssetBundleManager.h"

#include "engine/core/Register.h"
#include "engine/storage/Folders.h"

namespace game {

void AssetBundleManager::Initialize() {
    UseResourceType = ResourceType::ServerAssetBundle;
    StartDownloadAssetBundleFlowDone = true;
    PlatformDirectoryPath = engine::PersistentFolder() + "Android";
    LoadPath = PlatformDirectoryPath + "/";
}

void AssetBundleManager::InitErrorProcess() {
    ErrorMessage.clear();
    ErrorType = ProcessErrorType::None;
    ErrorProcessState = ProcessStateType::None;
}

void AssetBundleManager::AssetBundleErrorProcess(const std::string& errorStep, const std::string& path,
                                                 const std::string& errorContent,
                                                 ProcessErrorType errorType) {
    ErrorMessage += errorStep + path + errorContent;
    ErrorType = errorType;
}

REGISTER_COMPONENT(AssetBundleManager)

}  // namespace game
