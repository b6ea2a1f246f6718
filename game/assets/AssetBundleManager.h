#pragma once
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "game/assets/AssetBundle.h"
#include "game/assets/AssetBundleDataStructure.h"
#include "game/assets/AssetPath.h"
#include "game/assets/DownloadState.h"
#include "game/core/Singleton.h"

namespace game {

// Downloads asset bundles to the device, and loads images, sounds and models from them. By default, bundles
// stay in memory after they have been read.
class AssetBundleManager : public Singleton<AssetBundleManager> {
public:
    enum class ResourceType { LocalRawData, LocalAssetBundle, ServerAssetBundle };
    enum class ProcessStateType {
        None,
        ProgressCheck,
        DownloadAssetBundle,
        CreateResidentCacheStart,
        CreateResidentCache,
        CreateDownloadStateFile,
        LoadLocalDownloadStateFile,
        CreateDirectory,
        SaveDownloadStateFile
    };
    enum class ProcessErrorType { None, WWWError, WWWTimeout, IOException, Other };

    // A set of new or changed asset bundles. They are divided into partitions, which are downloaded one after
    // another.
    struct PatchData {
        int PatchNumber = 0;
        std::string PatchDataHashString;  // hash of the patch's content
        std::vector<AssetBundleDataStructure::PartitionData> PartitionDataDict;
    };
    using VersionDataList = std::vector<AssetBundleDataStructure::AssetBundleVersionData>;

    static constexpr int DownLoadMax = 4;                     // maximum number of concurrent downloads
    static constexpr float TimeoutCount = 600.f;              // time limit for each download, in seconds
    static constexpr std::size_t MaxBundleBytes = 256 << 20;  // size limit for each download, in bytes
    static constexpr int MaxLoadsPerFrame = 8;                // maximum number of assets loaded per frame
    // Delay before the next download attempt after a failure. During this time, screens use the old versions
    // of outdated bundles.
    static constexpr double RetryDelaySeconds = 300;
    static constexpr const char* ZipName = "_android_zip";  // suffix of bundles that contain an archive
    // Folder for outdated bundles that are still used, because their current version is missing from the
    // asset host.
    static constexpr const char* OldVersionsFolder = ".old/";

    void Initialize();
    void SetServerURL(const std::string& url) { ServerURL = url + "/"; }
    void SetAssetBundleVersionDataList(VersionDataList list) {
        AssetBundleVersionDataList = std::move(list);
        redownloadedBundles.clear();
        nextAttemptTime = 0;
    }

    // Downloads all new patches or, if `isCheck` is true, only checks whether there are any. An interrupted
    // download resumes after the last complete partition. Start the routine on a component of the download
    // screen, so it stops when the screen is closed.
    engine::Routine StartDownloadAssetBundleFlow(std::string fileTypeName, bool isCheck);

    // Counts the bundles to download. Must be called after a check with StartDownloadAssetBundleFlow. If the
    // check has found new patches, the download starts from the beginning, so all bundles are counted.
    engine::Routine CheckDownload(std::string fileTypeName);

    // Returns true if the download screen must be shown before the game can start. Must be called after
    // CheckDownload.
    bool IsDownloadNeeded() const;

    // Marks a bundle set ("Common", "Start" or "Language") to be downloaded again.
    void CacheClear(const std::string& endFileName);

    // Resets the manager after the player has cancelled a download. No assets can be loaded until the next
    // download is complete.
    void ReDownload();

    // Loads an asset such as "icon/item/coins_m.png" for `settingObject`. If that object is destroyed in the
    // meantime, `callbackOnFinished` isn't called. T is SpriteRef, TextureRef, SoundClipRef, TextAsset,
    // AssetBundleRef or any other type for which AssetLoader is specialized.
    template <class T>
    engine::Routine LoadAsset(AssetBundleLoadType type, std::string basePath,
                              engine::Ptr<engine::SceneObject> settingObject,
                              engine::Action<T> callbackOnFinished,
                              engine::Action<> callbackOnFailed = nullptr) {
        AssetPath path = PathOf(type, basePath);
        return LoadAsset<T>(path.bundle, path.asset, std::move(settingObject), std::move(callbackOnFinished),
                            std::move(callbackOnFailed));
    }
    // Awaitable version of LoadAsset. The result is empty if loading has failed.
    template <class T>
    engine::Task<T> LoadAsset(AssetBundleLoadType type, std::string basePath,
                              engine::Ptr<engine::SceneObject> settingObject) {
        T asset{};
        co_await LoadAsset<T>(type, basePath, settingObject, [&asset](T loaded) { asset = loaded; });
        co_return asset;
    }
    template <class T>
    engine::Routine LoadAsset(std::string assetBundleName, std::string assetPath,
                              engine::Ptr<engine::SceneObject> settingObject,
                              engine::Action<T> callbackOnFinished, engine::Action<> callbackOnFailed) {
        return Load({.operation = "LoadAsset",
                     .AssetBundleName = std::move(assetBundleName),
                     .AssetPath = std::move(assetPath),
                     .SettingObject = std::move(settingObject),
                     .loadAndCallBack = LoadThenCall(std::move(callbackOnFinished)),
                     .callbackOnFailed = std::move(callbackOnFailed)});
    }

    // Loads an asset that is only needed once, without keeping its bundle in memory.
    template <class T>
    engine::Routine LoadAssetUncache(std::string assetBundleName, std::string assetPath,
                                     engine::Ptr<engine::SceneObject> settingObject,
                                     engine::Action<T> callbackOnFinished) {
        return Load({.operation = "LoadAssetUncache",
                     .AssetBundleName = std::move(assetBundleName),
                     .AssetPath = std::move(assetPath),
                     .SettingObject = std::move(settingObject),
                     .loadAndCallBack = LoadThenCall(std::move(callbackOnFinished)),
                     .RegisterCache = false});
    }

    // Loads all parts of an asset, such as the sprites of an atlas.
    template <class T>
    engine::Routine LoadAllAsset(AssetBundleLoadType type, std::string basePath,
                                 engine::Ptr<engine::SceneObject> settingObject,
                                 engine::Action<std::vector<T>> callbackOnFinished) {
        AssetPath path = PathOf(type, basePath);
        auto loadAndCallBack = [callback = std::move(callbackOnFinished)](const AssetBundleRef& bundle,
                                                                          const std::string& assetName) {
            callback(bundle->LoadAll<T>(assetName));
            return true;
        };
        return Load({.operation = "LoadAsset",
                     .AssetBundleName = path.bundle,
                     .AssetPath = path.asset,
                     .SettingObject = std::move(settingObject),
                     .loadAndCallBack = loadAndCallBack});
    }

    // Add an asset to the loading queue and return immediately. Queued assets are loaded one at a time.
    template <class T>
    void LoadAssetAsync(AssetBundleLoadType type, std::string basePath,
                        engine::Ptr<engine::SceneObject> settingObject,
                        engine::Action<T> callbackOnFinished) {
        AssetPath path = PathOf(type, basePath);
        Enqueue({.operation = "LoadAssetAsync",
                 .AssetBundleName = path.bundle,
                 .AssetPath = path.asset,
                 .SettingObject = std::move(settingObject),
                 .loadAndCallBack = LoadThenCall(std::move(callbackOnFinished))});
    }
    template <class T>
    void LoadAssetAsyncUncache(std::string assetBundleName, std::string assetPath,
                               engine::Ptr<engine::SceneObject> settingObject,
                               engine::Action<T> callbackOnFinished) {
        Enqueue({.operation = "LoadAssetAsyncUncache",
                 .AssetBundleName = std::move(assetBundleName),
                 .AssetPath = std::move(assetPath),
                 .SettingObject = std::move(settingObject),
                 .loadAndCallBack = LoadThenCall(std::move(callbackOnFinished)),
                 .RegisterCache = false});
    }
    bool HasLoadRequest() const { return !LoadAssetDataQueue.empty(); }

    // Reads a bundle from the device. If the bundle is missing or corrupt, adds the reason to ErrorMessage
    // and returns null.
    AssetBundleRef LoadAssetBundleOnMemory(const std::string& assetBundleName);

    // Resident bundles are preloaded by CreateResidentCache and remain in memory until FlushResidentCache is
    // called. Until CreateResidentCacheDone is true, FlushResidentCache returns false and does nothing.
    std::vector<std::string> ResidentCacheAssetBundleNameList;
    engine::Routine CreateResidentCache();
    bool CreateResidentCacheDone = true;
    bool FlushResidentCache();

    // If queued assets are being loaded, FlushCache and RemoveAssetBundle only log a warning and return
    // false.
    bool FlushCache();         // unloads all bundles except resident ones; assets in use remain valid
    bool RemoveAssetBundle();  // deletes all bundles from the device
    void ClearAllAssetBundles() {
        FlushCache();
        RemoveAssetBundle();
    }
    void ReleaseUnused();  // frees images that aren't in use

    // Callback that asks the player whether to retry a failed transfer. Parameters: the action for the OK
    // button, the paths of the bundle and the asset, and whether a download is running. If the callback isn't
    // set, failed transfers aren't retried.
    using RetryDialogCallback = engine::Action<engine::Action<>, std::string, std::string, bool>;
    RetryDialogCallback OpenRetryDialogCallback;
    // Asks the player whether to retry a failed transfer, and returns the answer.
    engine::Task<bool> CallOpenRetryDialogCallback(std::string assetBundlePath, std::string assetPath,
                                                   bool isDownloading);
    void PushRetryDialogOkButton();  // retries all failed transfers
    void CancelRetries();            // gives up all failed transfers instead of retrying them

    // Progress and result of the latest download or preloading process.
    ProcessStateType ProcessState = ProcessStateType::None;
    ProcessStateType ErrorProcessState = ProcessStateType::None;
    ProcessErrorType ErrorType = ProcessErrorType::None;
    std::string ErrorMessage;
    bool ProcessIsDone = false;
    bool ProcessIsSuccess = false;
    bool ProcessIsFirstDownload = false;  // true once a check has found that all bundles must be downloaded
    bool ProcessIsNeedDownload() const { return isDownloadPending || !StartDownloadAssetBundleFlowDone; }
    // False while a download is running or pending. Assets can't be loaded during this time.
    bool StartDownloadAssetBundleFlowDone = false;
    // These fields count bundles, not partitions: all bundles of the download (at least 1), and those
    // processed so far.
    int DownloadPartitionCount = 1, DownloadPartitionProgress = 0;
    float CurrentProgress = 0;  // received fraction of the latest transfer, 0 to 1
    int PatchCount = 0, PatchCountProgress = 0;
    int PartitionCount = 0, PartitionCountProgress = 0;
    int AssetBundleFileCount = 0, AssetBundleFileProgress = 0;
    // Set when the player chooses to retry a failed transfer, and cleared when any transfer ends. While it is
    // set, the download starts no other transfers.
    bool RetryFlag = false;

    // The list of all bundles on the asset host, and the download state on this device.
    VersionDataList AssetBundleVersionDataList;
    std::vector<PatchData> PatchDataDictionary;  // patches in the order of AssetBundleVersionDataList
    int StartdPatchDataID = 0;  // number of the first patch, which is required on every device
    DownloadState State;

    ResourceType UseResourceType = ResourceType::ServerAssetBundle;
    std::string PlatformDirectoryPath;  // the bundle folder on the device
    std::string LoadPath;               // PlatformDirectoryPath with a trailing '/'

    void OnFrame() override;
    void OnDestroyed() override;

private:
    // Loads an asset from its bundle and passes it to a callback. Returns false if the asset doesn't exist.
    using LoadFunction = std::function<bool(const AssetBundleRef& bundle, const std::string& assetName)>;
    // A request to load an asset.
    struct LoadAssetData {
        const char* operation;  // name of the calling function, for log messages
        std::string AssetBundleName, AssetPath;
        engine::Ptr<engine::SceneObject> SettingObject;  // the object that needs the asset
        LoadFunction loadAndCallBack;
        engine::Action<> callbackOnFailed;
        bool RegisterCache = true;  // keeps the bundle in memory

        std::string AssetName() const { return AssetPath.substr(AssetPath.rfind('/') + 1); }
        bool IsOwnerDestroyed() const { return SettingObject.Raw() && !SettingObject; }
    };

    template <class T>
    static LoadFunction LoadThenCall(engine::Action<T> callback) {
        return [callback = std::move(callback)](const AssetBundleRef& bundle, const std::string& assetName) {
            T asset{};
            if constexpr (std::is_same_v<T, AssetBundleRef>)
                asset = bundle;
            else
                asset = bundle->Load<T>(assetName);
            if (!asset) return false;
            if (callback.HasLostTarget()) LogLostCallback();
            callback(asset);
            return true;
        };
    }

    static void LogLostCallback();
    static AssetPath PathOf(AssetBundleLoadType type, const std::string& basePath);
    bool CanLoadOrWarn(const LoadAssetData& request) const;
    bool LoadDecodedImage(const LoadAssetData& request);
    engine::Routine Load(LoadAssetData request);
    bool AcquireLoadSlot(std::uint64_t requestFrame);
    engine::Routine LoadAssetMain(LoadAssetData request);
    engine::Task<AssetBundleRef> LoadOrDownloadBundle(std::string name, std::string assetPath);
    const engine::TextureAtlas* FindAtlas(std::string_view path);
    AssetBundleRef FindInMemory(const std::string& name) const;
    AssetBundleRef FindOnDevice(const std::string& name);  // reads the file if the bundle isn't in memory
    void Enqueue(LoadAssetData request);
    bool IsIdleOrWarn(const char* operation) const;
    engine::Routine LoadQueuedAsset(LoadAssetData request);

    // State of a running download. Owns the transfers and stops them when it is destroyed.
    struct DownloadFlow;
    void PrepareDownloadState(DownloadFlow& flow, const std::string& stateFile);
    engine::Routine FetchFirstPatch(DownloadFlow* flow);
    engine::Routine FetchLaterPatches(DownloadFlow* flow);
    engine::Routine FetchPatch(DownloadFlow* flow, PatchData patch, std::string* storedHash,
                               int* lastLoadedPartition);
    engine::Routine DownloadAssetBundleFromPatchData(DownloadFlow* flow, PatchData patch,
                                                     int* lastLoadedPartition);
    engine::Routine FetchPartition(DownloadFlow* flow, AssetBundleDataStructure::PartitionData partition);
    engine::Routine StartDownloadAssetBundle(DownloadFlow* flow, std::string name);
    struct Download {
        std::optional<std::string> bytes;
        int status = 0;  // HTTP status of the reply
        std::string error;
    };
    engine::Task<Download> DownloadAssetBundleBytes(std::string address, int idleTimeoutSeconds);
    // The outcome of downloading a bundle.
    enum class Outcome {
        Stored,
        NotReceived,  // there was no reply, or the received data isn't a bundle
        NotStored,    // the bundle couldn't be saved; the disk may be full
        NotOnServer   // the bundle is missing from the asset host, so a retry is pointless
    };
    engine::Task<Outcome> FetchBundle(std::string name, int idleTimeoutSeconds = TimeoutCount);
    engine::Task<Outcome> FetchBundleWithRetries(std::string name);
    void KeepOldVersion(const std::string& bundle);
    engine::Task<Outcome> RedownloadBundle(std::string name);
    engine::Task<Outcome> SaveAsseBundleLocalStorage(std::string name, std::string bytes);
    void RecordStorageError(const std::string& name, const std::string& step, const std::string& error);
    void EndCheckAsPending(DownloadFlow& flow);
    void Fail(DownloadFlow& flow);

    static void WarnOfRunningProcess(const char* operation);
    void CreateDownloadPatchDataDict();          // groups the bundle list by patch and partition
    engine::Routine CalcDownloadProgressWork();  // counts the bundles to download
    // If one of these functions fails, it stores the error and returns false.
    bool CreateDirectory(const std::string& path);
    bool CreateDownloadStateFile(const std::string& path);
    bool SaveDownloadStateFile();
    bool LoadLocalDownloadStateFile();
    bool WriteStateFile(const DownloadState& state, const std::string& path, const char* step);

    std::string StateFileOf(std::string bundleSet) const;

    void InitErrorProcess();      // forgets earlier errors
    void SetErrorProcessState();  // ends the current process after an error
    // Stores an error in ErrorMessage and ErrorType.
    void AssetBundleErrorProcess(const std::string& errorStep, const std::string& path,
                                 const std::string& errorContent, ProcessErrorType errorType);

    std::string ServerURL;
    // Bundles that RedownloadBundle has already downloaded or found missing from the asset host. They aren't
    // requested again until a new bundle list arrives.
    std::set<std::string> redownloadedBundles;
    // Engine time of the next download attempt after a failure. Until then, old versions of bundles are used.
    double nextAttemptTime = 0;
    std::string DownloadStateFilePathAndName;
    bool isDownloadPending = false;  // true once a check has found data to download
    DownloadFlow* currentFlow = nullptr;

    // Bundles in memory, by lower-case name.
    std::map<std::string, AssetBundleRef> ResidentCache, SecondaryTemporaryCache;
    bool IsLoadAssetMainProccessingNow = false;
    std::uint64_t lastLoadFrame = 0;
    int loadsInFrame = 0;
    std::deque<LoadAssetData> LoadAssetDataQueue;
    bool isLoadingQueuedAsset = false;
    // How many times the player has chosen "Retry" and "Cancel" in the retry dialog.
    int retryAnswerCount = 0, cancelAnswerCount = 0;

    BOOST_DESCRIBE_CLASS(AssetBundleManager, (Singleton<AssetBundleManager>), (), (), ())
};

}  // namespace game
