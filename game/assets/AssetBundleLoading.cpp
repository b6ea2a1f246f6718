#include <filesystem>

#include "engine/core/Time.h"
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/FlagScope.h"
#include "game/core/TextManager.h"

// The part of AssetBundleManager that loads assets from the bundles on the device.
namespace game {

AssetPath AssetBundleManager::PathOf(AssetBundleLoadType type, const std::string& basePath) {
    const bool needsLanguage = type == AssetBundleLoadType::LANGUAGE;
    return GeneratePathes(type, basePath, needsLanguage ? TextManager::Instance().Getlanguage() : "");
}

// Assets can't be loaded while a download is running or pending, because their bundles may be outdated. In
// this case, logs a warning and returns false.
bool AssetBundleManager::CanLoadOrWarn(const LoadAssetData& request) const {
    if (StartDownloadAssetBundleFlowDone) return true;
    Debug::LogWarning("AssetBundleManager/", request.operation,
                      " : アセットバンドルのダウンロードが完了していないのに", request.operation,
                      "が呼び出されました。処理フローを確認してください ", request.AssetBundleName);
    return false;
}

// Images that have already been decoded are passed to the callback immediately. Otherwise, cards would
// flicker when they are rearranged. Returns false if the asset isn't such an image.
bool AssetBundleManager::LoadDecodedImage(const LoadAssetData& request) {
    const AssetBundleRef bundle = FindInMemory(request.AssetBundleName);
    const bool isDecoded = bundle && bundle->IsAtlasLoaded(request.AssetName());
    return isDecoded && request.loadAndCallBack(bundle, request.AssetName());
}

engine::Routine AssetBundleManager::Load(LoadAssetData request) {
    if (!CanLoadOrWarn(request)) {
        request.callbackOnFailed();
        co_return;
    }
    request.AssetBundleName = LowerCase(request.AssetBundleName);
    const bool isLoaded = LoadDecodedImage(request);
    if (isLoaded) co_return;

    co_await engine::Until(
        [this, requestFrame = engine::Time::Frame()] { return AcquireLoadSlot(requestFrame); });
    co_await LoadAssetMain(std::move(request));
}

// Returns true if a load can start now. At most MaxLoadsPerFrame loads start per frame, and a load never
// starts in the frame that requested it.
bool AssetBundleManager::AcquireLoadSlot(std::uint64_t requestFrame) {
    const std::uint64_t now = engine::Time::Frame();
    if (now == requestFrame) return false;
    if (lastLoadFrame != now) {
        lastLoadFrame = now;
        loadsInFrame = 0;
    }
    if (loadsInFrame >= MaxLoadsPerFrame) return false;
    ++loadsInFrame;
    return true;
}

// Loads the asset now, unless the object that needs it has been destroyed.
engine::Routine AssetBundleManager::LoadAssetMain(LoadAssetData request) {
    if (request.IsOwnerDestroyed()) co_return;

    AssetBundleRef bundle = FindOnDevice(request.AssetBundleName);
    if (!bundle) bundle = co_await LoadOrDownloadBundle(request.AssetBundleName, request.AssetPath);
    if (!bundle) {
        Debug::LogError("アセットバンドルの読み込みに失敗しました : ", request.AssetBundleName,
                        " (there is no such bundle)");
        request.callbackOnFailed();
        co_return;
    }
    if (request.RegisterCache && !ResidentCache.contains(request.AssetBundleName))
        SecondaryTemporaryCache.emplace(request.AssetBundleName, bundle);

    if (request.IsOwnerDestroyed()) co_return;
    const bool isLoaded = request.loadAndCallBack(bundle, request.AssetName());
    if (isLoaded) co_return;
    Debug::LogErrorFormat(
        "アセットの読み込みに失敗しました、以下のパスを確認して下さい：\n↓↓↓\nAssetBundlePath = "
        "{0}\nAssetPath = {1}\n↑↑↑",
        request.AssetBundleName, request.AssetPath);
    request.callbackOnFailed();
}

// Loads a bundle, and downloads it first if it is missing from the device. Only one bundle is downloaded at a
// time. Bundles on the device can be loaded meanwhile.
engine::Task<AssetBundleRef> AssetBundleManager::LoadOrDownloadBundle(std::string name,
                                                                      std::string assetPath) {
    co_await engine::Until([this, requestFrame = engine::Time::Frame()] {
        return !IsLoadAssetMainProccessingNow && AcquireLoadSlot(requestFrame);
    });
    FlagScope loadingScope(engine::Ptr<AssetBundleManager>(this),
                           &AssetBundleManager::IsLoadAssetMainProccessingNow);
    while (true) {
        InitErrorProcess();
        AssetBundleRef bundle = FindOnDevice(name);
        // FindOnDevice uses this error type for missing and corrupt files.
        const bool mustDownload = !bundle && ErrorType == ProcessErrorType::WWWTimeout;
        if (!mustDownload) co_return bundle;

        const std::string oldVersion = OldVersionsFolder + name;
        const bool hasOldVersion = std::filesystem::exists(LoadPath + oldVersion);
        if (hasOldVersion && engine::Time::Now() < nextAttemptTime) {
            // A download has failed recently. Don't try again yet, or every image would have to wait for a
            // timeout.
            RetryFlag = false;
            co_return LoadAssetBundleOnMemory(oldVersion);
        }

        const Outcome outcome = co_await RedownloadBundle(name);
        RetryFlag = false;
        if (outcome == Outcome::Stored) continue;
        if (outcome == Outcome::NotOnServer) co_return LoadAssetBundleOnMemory(oldVersion);

        nextAttemptTime = engine::Time::Now() + RetryDelaySeconds;
        if (hasOldVersion) co_return LoadAssetBundleOnMemory(oldVersion);

        constexpr bool isDownloading = false;
        const bool shouldRetry = co_await CallOpenRetryDialogCallback(name, assetPath, isDownloading);
        if (!shouldRetry) co_return nullptr;
    }
}

AssetBundleRef AssetBundleManager::FindInMemory(const std::string& name) const {
    for (const auto* cache : {&ResidentCache, &SecondaryTemporaryCache})
        if (auto found = cache->find(name); found != cache->end()) return found->second;
    return nullptr;
}

AssetBundleRef AssetBundleManager::FindOnDevice(const std::string& name) {
    AssetBundleRef bundle = FindInMemory(name);
    return bundle ? bundle : LoadAssetBundleOnMemory(name);
}

void AssetBundleManager::LogLostCallback() {
    Debug::LogError("失敗 :　callbackOnFinished.TargetかsettingObjectがnullになってます。");
}

// Reads a bundle from the device. If that fails, stores the error and returns null.
AssetBundleRef AssetBundleManager::LoadAssetBundleOnMemory(const std::string& assetBundleName) {
    const std::string file = LoadPath + assetBundleName;
    auto recordError = [&](const std::string& error, ProcessErrorType type) {
        AssetBundleErrorProcess("ERROR_STEP : ErrorStepDownLoadAssetBundle", "path : " + file,
                                "www.error : " + error, type);
    };
    if (!engine::IsSafeRelativeName(assetBundleName)) {
        recordError("invalid bundle name", ProcessErrorType::IOException);
        return nullptr;
    }
    try {
        if (auto bytes = engine::ReadFile(file))
            return std::make_shared<AssetBundle>(*bytes, assetBundleName);
        recordError("no such file", ProcessErrorType::WWWTimeout);
    } catch (const std::exception& error) {
        recordError(error.what(), ProcessErrorType::WWWTimeout);
    }
    return nullptr;
}

// Returns an image that a downloaded prefab refers to. Reads the image's bundle synchronously.
const engine::TextureAtlas* AssetBundleManager::FindAtlas(std::string_view path) {
    constexpr std::string_view folder = "common/";
    if (!path.starts_with(folder)) return nullptr;
    const AssetPath image = GeneratePathes(AssetBundleLoadType::COMMON, path.substr(folder.size()), "");

    const std::string currentName = LowerCase(image.bundle);
    for (const std::string& name : {currentName, OldVersionsFolder + currentName}) {
        const AssetBundleRef bundle = FindOnDevice(name);
        if (!bundle) continue;
        SecondaryTemporaryCache.emplace(name, bundle);
        return bundle->Atlas(image.AssetName());
    }
    return nullptr;
}

// Asks the player whether to retry a failed transfer, and returns the answer.
engine::Task<bool> AssetBundleManager::CallOpenRetryDialogCallback(std::string bundlePath,
                                                                   std::string assetPath,
                                                                   bool isDownloading) {
    RetryFlag = false;
    if (!OpenRetryDialogCallback) {
        Debug::LogError("AssetBundleManager:リトライダイアログ設定前に呼ばれた。");
        co_return false;
    }

    // Several downloads can wait for the player's answer in the same retry dialog. Count the answers, because
    // a flag could be reset before all downloads have checked it.
    const int oldRetryCount = retryAnswerCount;
    const int oldCancelCount = cancelAnswerCount;
    const engine::Action<> retry(this, [this] { PushRetryDialogOkButton(); });
    OpenRetryDialogCallback(retry, bundlePath, assetPath, isDownloading);
    co_await engine::Until([this, oldRetryCount, oldCancelCount] {
        return retryAnswerCount != oldRetryCount || cancelAnswerCount != oldCancelCount;
    });
    co_return cancelAnswerCount == oldCancelCount;
}

void AssetBundleManager::PushRetryDialogOkButton() {
    RetryFlag = true;
    ++retryAnswerCount;
}

void AssetBundleManager::CancelRetries() {
    RetryFlag = false;
    ++cancelAnswerCount;
}

void AssetBundleManager::Enqueue(LoadAssetData request) {
    if (CanLoadOrWarn(request)) LoadAssetDataQueue.push_back(std::move(request));
}

void AssetBundleManager::OnFrame() {
    if (isLoadingQueuedAsset || LoadAssetDataQueue.empty()) return;
    StartRoutine(LoadQueuedAsset(std::move(LoadAssetDataQueue.front())));
    LoadAssetDataQueue.pop_front();
}

engine::Routine AssetBundleManager::LoadQueuedAsset(LoadAssetData request) {
    FlagScope loadingScope(engine::Ptr<AssetBundleManager>(this), &AssetBundleManager::isLoadingQueuedAsset);
    co_await Load(std::move(request));
}

// Returns true if all queued assets have been loaded. Otherwise logs a warning.
bool AssetBundleManager::IsIdleOrWarn(const char* operation) const {
    if (!isLoadingQueuedAsset && !HasLoadRequest()) return true;
    Debug::LogWarning("AssetBundleManager/", operation, " : ",
                      isLoadingQueuedAsset ? "データロード中に" : "データロードキューが残っているのに",
                      operation, "が呼び出されました。呼び出し元を確認して修正してください");
    return false;
}

bool AssetBundleManager::FlushCache() {
    if (!IsIdleOrWarn("FlushCache")) return false;
    SecondaryTemporaryCache.clear();
    return true;
}

bool AssetBundleManager::RemoveAssetBundle() {
    if (!IsIdleOrWarn("RemoveAssetBundle")) return false;
    std::error_code error;
    std::filesystem::remove_all(PlatformDirectoryPath, error);
    if (error)
        AssetBundleErrorProcess("ERROR_STEP : RemoveAssetBundle", "path : " + PlatformDirectoryPath,
                                "UnauthorizedAccessException : " + error.message(),
                                ProcessErrorType::IOException);
    return !error;
}

// Preloads the bundles in ResidentCacheAssetBundleNameList. The list is empty by default.
engine::Routine AssetBundleManager::CreateResidentCache() {
    if (ProcessState != ProcessStateType::None) {
        WarnOfRunningProcess("CreateResidentCache");
        co_return;
    }
    // Resets the state even if the routine is stopped before it ends.
    struct ProcessStateReset {
        engine::Ptr<AssetBundleManager> manager;
        ~ProcessStateReset() { manager.Raw()->ProcessState = ProcessStateType::None; }
    } resetAtEnd{this};

    InitErrorProcess();
    ProcessState = ProcessStateType::CreateResidentCacheStart;
    if (!ResidentCache.empty()) {
        AssetBundleErrorProcess("ERROR_STEP : CreateResidentCache", "", "ResidentCache count not zero",
                                ProcessErrorType::Other);
        SetErrorProcessState();
        co_return;
    }

    ProcessIsDone = false;
    ProcessIsSuccess = false;
    CreateResidentCacheDone = false;
    ProcessState = ProcessStateType::CreateResidentCache;
    for (const std::string& bundleName : ResidentCacheAssetBundleNameList) {
        const std::string name = LowerCase(bundleName);
        const AssetBundleRef bundle = co_await LoadOrDownloadBundle(name, "(Resident Cache)");
        if (!bundle) {
            SetErrorProcessState();
            co_return;
        }
        ResidentCache.emplace(name, bundle);
        co_await engine::NextFrame();
    }
    ProcessIsDone = true;
    ProcessIsSuccess = true;
    CreateResidentCacheDone = true;
}

bool AssetBundleManager::FlushResidentCache() {
    if (!CreateResidentCacheDone) {
        Debug::LogWarning(
            "AssetBundleManager/FlushResidentCache : "
            "CreateResidentCacheが完了していないのに呼び出されました。",
            "呼び出し元を確認して修正してください");
        return false;
    }
    ResidentCache.clear();
    return true;
}

void AssetBundleManager::ReleaseUnused() {
    for (auto* cache : {&ResidentCache, &SecondaryTemporaryCache})
        for (auto& [name, bundle] : *cache) bundle->ReleaseUnused();
}

}  // namespace game
