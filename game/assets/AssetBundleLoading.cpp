#include <filesystem>

#include "engine/core/Time.h"
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/FlagHold.h"
#include "game/core/TextManager.h"

// How screens get their assets.
namespace game {

AssetPath AssetBundleManager::Generate(AssetBundleLoadType type, const std::string& basePath) {
    return GeneratePathes(type, basePath,
                          type == AssetBundleLoadType::LANGUAGE ? TextManager::Instance().Getlanguage() : "");
}

// While a download runs or is due, nobody knows which bundles are there.
bool AssetBundleManager::IsRefused(const LoadAssetData& data) const {
    if (StartDownloadAssetBundleFlowDone) return false;
    Debug::LogWarning("AssetBundleManager/", data.operation,
                      " : アセットバンドルのダウンロードが完了していないのに", data.operation,
                      "が呼び出されました。処理フローを確認してください ", data.AssetBundleName);
    return true;
}

engine::Routine AssetBundleManager::Load(LoadAssetData data) {
    if (IsRefused(data)) {
        data.callbackOnFailed();
        co_return;
    }
    data.AssetBundleName = LowerCase(data.AssetBundleName);
    // A picture that is ready comes at once: cards that change their places don't blink.
    if (auto bundle = FindInMemory(data.AssetBundleName);
        bundle && bundle->IsPictureReady(data.AssetName()) && data.take(bundle, data.AssetName()))
        co_return;
    co_await engine::Until([this, asked = engine::Time::Frame()] { return IsTurnOf(asked); });
    co_await LoadAssetMain(std::move(data));
}

// Several in a frame, but none in the frame that asked for it.
bool AssetBundleManager::IsTurnOf(std::uint64_t frameOfRequest) {
    const std::uint64_t now = engine::Time::Frame();
    if (now == frameOfRequest) return false;
    if (std::exchange(frameOfLoads, now) != now) loadsInFrame = 0;
    return loadsInFrame++ < LoadsAFrame;
}

engine::Routine AssetBundleManager::LoadAssetMain(LoadAssetData data) {
    bool hadOwner = data.SettingObject.Raw();
    if (hadOwner && !data.SettingObject) co_return;

    AssetBundleRef bundle = FindOnDevice(data.AssetBundleName);
    if (!bundle) bundle = co_await ObtainBundle(data.AssetBundleName, data.AssetPath);
    if (!bundle) {
        Debug::LogError("アセットバンドルの読み込みに失敗しました : ", data.AssetBundleName,
                        " (there is no such bundle)");
        data.callbackOnFailed();
        co_return;
    }
    if (data.RegisterCache && !ResidentCache.contains(data.AssetBundleName))
        SecondaryTemporaryCache.emplace(data.AssetBundleName, bundle);
    if (hadOwner && !data.SettingObject) co_return;
    if (data.take(bundle, data.AssetName())) co_return;
    Debug::LogErrorFormat(
        "アセットの読み込みに失敗しました、以下のパスを確認して下さい：\n↓↓↓\nAssetBundlePath = "
        "{0}\nAssetPath = {1}\n↑↑↑",
        data.AssetBundleName, data.AssetPath);
    data.callbackOnFailed();
}

// What the device lacks is fetched, one after the other; nobody else waits for that. Whoever waited for the
// same archive then takes his turn again. What the server lacks, too, fails unasked.
engine::Answer<AssetBundleRef> AssetBundleManager::ObtainBundle(std::string name, std::string assetPath) {
    co_await engine::Until(
        [this, asked = engine::Time::Frame()] { return !IsLoadAssetMainProccessingNow && IsTurnOf(asked); });
    FlagHold loader(engine::Ptr<AssetBundleManager>(this),
                    &AssetBundleManager::IsLoadAssetMainProccessingNow);
    for (;;) {
        InitErrorProcess();
        AssetBundleRef bundle = FindOnDevice(name);
        if (bundle || ErrorType != ProcessErrorType::WWWTimeout) co_return bundle;
        // An older version is better than a question, and than fetching for each picture in vain: the host
        // may be silent, or the disk full.
        const bool hasOlder = std::filesystem::exists(LoadPath + OlderFolder + name);
        const Outcome outcome =
            hasOlder && engine::Time::Now() < nextTry ? Outcome::Lacking : co_await FetchAnew(name);
        RetryFlag = false;
        if (outcome == Outcome::Stored) continue;
        if (outcome != Outcome::Lacking) nextTry = engine::Time::Now() + SecondsToNextTry;
        if (outcome == Outcome::Lacking || hasOlder) co_return LoadAssetBundleOnMemory(OlderFolder + name);
        if (!co_await CallOpenRetryDialogCallback(name, assetPath, false)) co_return nullptr;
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

void AssetBundleManager::TellLostCallback() {
    Debug::LogError("失敗 :　callbackOnFinished.TargetかsettingObjectがnullになってます。");
}

AssetBundleRef AssetBundleManager::LoadAssetBundleOnMemory(const std::string& assetBundleName) {
    std::string file = LoadPath + assetBundleName, error;
    auto type = ProcessErrorType::WWWTimeout;
    try {
        if (!engine::IsSafeRelativeName(assetBundleName)) {
            type = ProcessErrorType::IOException;
            throw std::runtime_error("no name of a bundle");
        }
        if (auto bytes = engine::ReadFile(file))
            return std::make_shared<AssetBundle>(*bytes, assetBundleName);
        error = "no such file";
    } catch (const std::exception& e) {
        error = e.what();
    }
    AssetBundleErrorProcess("ERROR_STEP : ErrorStepDownLoadAssetBundle", "path : " + file,
                            "www.error : " + error, type);
    return nullptr;
}

// Pictures that downloaded prefabs name come from bundles of their own, at once.
const engine::LoadedPicture* AssetBundleManager::FindPicture(std::string_view path) {
    constexpr std::string_view folder = "common/";
    if (!path.starts_with(folder)) return nullptr;
    AssetPath found = GeneratePathes(AssetBundleLoadType::COMMON, path.substr(folder.size()), "");
    const std::string newest = LowerCase(found.bundle);
    for (const std::string& name : {newest, OlderFolder + newest})
        if (AssetBundleRef bundle = FindOnDevice(name)) {
            SecondaryTemporaryCache.emplace(name, bundle);
            return bundle->Picture(found.AssetName());
        }
    return nullptr;
}

engine::Answer<bool> AssetBundleManager::CallOpenRetryDialogCallback(std::string bundlePath,
                                                                     std::string assetPath,
                                                                     bool isDownloading) {
    RetryFlag = false;
    if (!OpenRetryDialogCallback) {
        Debug::LogError("AssetBundleManager:リトライダイアログ設定前に呼ばれた。");
        co_return false;
    }
    // Every answer from now on counts, and for everybody who waits: one that is given while others still ask
    // must not be overlooked.
    int answered = retries, refused = refusals;
    OpenRetryDialogCallback(engine::Action<>(this, [this] { PushRetryDialogOkButton(); }), bundlePath,
                            assetPath, isDownloading);
    co_await engine::Until([this, answered, refused] { return retries != answered || refusals != refused; });
    co_return refusals == refused;
}

void AssetBundleManager::PushRetryDialogOkButton() {
    RetryFlag = true;
    ++retries;
}

void AssetBundleManager::GiveUpRetries() {
    RetryFlag = false;
    ++refusals;
}

void AssetBundleManager::Enqueue(LoadAssetData data) {
    if (!IsRefused(data)) LoadAssetDataQueue.push_back(std::move(data));
}

void AssetBundleManager::OnFrame() {
    if (isServingQueue || LoadAssetDataQueue.empty()) return;
    StartRoutine(ServeQueue(std::move(LoadAssetDataQueue.front())));
    LoadAssetDataQueue.pop_front();
}

engine::Routine AssetBundleManager::ServeQueue(LoadAssetData data) {
    FlagHold serving(engine::Ptr<AssetBundleManager>(this), &AssetBundleManager::isServingQueue);
    co_await Load(std::move(data));
}

// Whether no queued load needs the bundles.
bool AssetBundleManager::IsFree(const char* operation) const {
    if (!isServingQueue && !HasLoadRequest()) return true;
    Debug::LogWarning("AssetBundleManager/", operation, " : ",
                      isServingQueue ? "データロード中に" : "データロードキューが残っているのに", operation,
                      "が呼び出されました。呼び出し元を確認して修正してください");
    return false;
}

bool AssetBundleManager::FlushCache() {
    if (!IsFree("FlushCache")) return false;
    SecondaryTemporaryCache.clear();
    return true;
}

bool AssetBundleManager::RemoveAssetBundle() {
    if (!IsFree("RemoveAssetBundle")) return false;
    std::error_code error;
    std::filesystem::remove_all(PlatformDirectoryPath, error);
    if (error)
        AssetBundleErrorProcess("ERROR_STEP : RemoveAssetBundle", "path : " + PlatformDirectoryPath,
                                "UnauthorizedAccessException : " + error.message(),
                                ProcessErrorType::IOException);
    return !error;
}

// Bundles that every screen needs can be read beforehand. None is listed by default.
engine::Routine AssetBundleManager::CreateResidentCache() {
    if (ProcessState != ProcessStateType::None) {
        WarnOfRunningProcess("CreateResidentCache");
        co_return;
    }
    struct Process {
        engine::Ptr<AssetBundleManager> manager;
        ~Process() { manager.Raw()->ProcessState = ProcessStateType::None; }
    } process{this};
    InitErrorProcess();
    ProcessState = ProcessStateType::CreateResidentCacheStart;
    if (!ResidentCache.empty()) {
        AssetBundleErrorProcess("ERROR_STEP : CreateResidentCache", "", "ResidentCache count not zero",
                                ProcessErrorType::Other);
        SetErrorProcessState();
        co_return;
    }
    ProcessIsDone = ProcessIsSuccess = CreateResidentCacheDone = false;
    ProcessState = ProcessStateType::CreateResidentCache;
    for (const std::string& listed : ResidentCacheAssetBundleNameList) {
        std::string name = LowerCase(listed);
        AssetBundleRef bundle = co_await ObtainBundle(name, "(Resident Cache)");
        if (!bundle) {
            SetErrorProcessState();
            co_return;
        }
        ResidentCache.emplace(name, bundle);
        co_await engine::NextFrame();
    }
    ProcessIsDone = ProcessIsSuccess = CreateResidentCacheDone = true;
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
