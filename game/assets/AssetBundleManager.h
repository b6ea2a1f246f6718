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

// Keeps on the device what the game downloads after its start, and loads every screen's pictures, sounds and
// models from it. Loads run one at a time; a bundle that was read stays in memory.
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

    // Bundles in the order in which they are fetched.
    struct PatchData {
        int PatchNumber = 0;
        std::string PatchDataHashString;  // changes with anything in it
        std::vector<AssetBundleDataStructure::PartitionData> PartitionDataDict;
    };
    using VersionDataList = std::vector<AssetBundleDataStructure::AssetBundleVersionData>;

    static constexpr int DownLoadMax = 4;                // transfers at once
    static constexpr float TimeoutCount = 600.f;         // seconds for one
    static constexpr std::size_t MostBytes = 256 << 20;  // of one
    static constexpr int LoadsAFrame = 8;                // from the device
    static constexpr double SecondsToNextTry = 300;  // after a fetch in vain, where an older bundle will do
    static constexpr const char* ZipName = "_android_zip";
    static constexpr const char* OlderFolder = ".old/";  // for bundles whose newer version the host lacks

    void Initialize();
    void SetServerURL(const std::string& url) { ServerURL = url + "/"; }
    void SetAssetBundleVersionDataList(VersionDataList list) {
        AssetBundleVersionDataList = std::move(list);
        fetchedAnew.clear();
        nextTry = 0;
    }

    // Brings the device up to date, partition by partition, and tells the outcome in the process record
    // below. An interrupted one goes on from the last complete partition. A check only finds out whether
    // there is anything to fetch. Runs on a component of the screen that shows it, and ends with that.
    engine::Routine StartDownloadAssetBundleFlow(std::string fileTypeName, bool isCheck);

    // After a check: counts the bundles to fetch. With anything pending the next download begins anew.
    engine::Routine CheckDownload(std::string fileTypeName);

    // Whether the title has to lead to the download screen, after its check.
    bool IsDownloadNeeded() const;

    // Forgets what a set has downloaded: "Common", "Start" or "Language".
    void CacheClear(const std::string& endFileName);

    // After the player gave up: assets are refused until the next download.
    void ReDownload();

    // Loads the asset at a path like "icon/item/coins_m.png" on behalf of an object: start it on a component
    // of the screen. It calls `callbackOnFinished`, or `callbackOnFailed`; an object or callback whose owner
    // has gone meanwhile hears nothing. T: SpriteRef, TextureRef, SoundClipRef, TextAsset, AssetBundleRef, or
    // a kind of the subsystem's own (see AssetKind).
    template <class T>
    engine::Routine LoadAsset(AssetBundleLoadType type, std::string basePath,
                              engine::Ptr<engine::SceneObject> settingObject,
                              engine::Action<T> callbackOnFinished,
                              engine::Action<> callbackOnFailed = nullptr) {
        AssetPath path = Generate(type, basePath);
        return LoadAsset<T>(path.bundle, path.asset, std::move(settingObject), std::move(callbackOnFinished),
                            std::move(callbackOnFailed));
    }
    // The same for a routine that waits for it: nothing when it failed.
    template <class T>
    engine::Answer<T> LoadAsset(AssetBundleLoadType type, std::string basePath,
                                engine::Ptr<engine::SceneObject> settingObject) {
        T asset{};
        co_await LoadAsset<T>(type, basePath, settingObject, [&asset](T loaded) { asset = loaded; });
        co_return asset;
    }
    template <class T>
    engine::Routine LoadAsset(std::string assetBundleName, std::string assetPath,
                              engine::Ptr<engine::SceneObject> settingObject,
                              engine::Action<T> callbackOnFinished, engine::Action<> callbackOnFailed) {
        return Load({"LoadAsset", std::move(assetBundleName), std::move(assetPath), std::move(settingObject),
                     One(std::move(callbackOnFinished)), std::move(callbackOnFailed)});
    }

    // For an asset that is shown once: its bundle doesn't stay in memory.
    template <class T>
    engine::Routine LoadAssetUncache(std::string assetBundleName, std::string assetPath,
                                     engine::Ptr<engine::SceneObject> settingObject,
                                     engine::Action<T> callbackOnFinished) {
        return Load({"LoadAssetUncache", std::move(assetBundleName), std::move(assetPath),
                     std::move(settingObject), One(std::move(callbackOnFinished)), nullptr, false});
    }

    // Every part of the asset: the sprites of an atlas.
    template <class T>
    engine::Routine LoadAllAsset(AssetBundleLoadType type, std::string basePath,
                                 engine::Ptr<engine::SceneObject> settingObject,
                                 engine::Action<std::vector<T>> callbackOnFinished) {
        AssetPath path = Generate(type, basePath);
        auto take = [finished = std::move(callbackOnFinished)](const AssetBundleRef& bundle,
                                                               const std::string& asset) {
            finished(bundle->LoadAll<T>(asset));
            return true;
        };
        return Load({"LoadAsset", path.bundle, path.asset, std::move(settingObject), take});
    }

    // The same without a routine of the caller's: these wait in a queue and load one after the other.
    template <class T>
    void LoadAssetAsync(AssetBundleLoadType type, std::string basePath,
                        engine::Ptr<engine::SceneObject> settingObject,
                        engine::Action<T> callbackOnFinished) {
        AssetPath path = Generate(type, basePath);
        Enqueue({"LoadAssetAsync", path.bundle, path.asset, std::move(settingObject),
                 One(std::move(callbackOnFinished))});
    }
    template <class T>
    void LoadAssetAsyncUncache(std::string assetBundleName, std::string assetPath,
                               engine::Ptr<engine::SceneObject> settingObject,
                               engine::Action<T> callbackOnFinished) {
        Enqueue({"LoadAssetAsyncUncache", std::move(assetBundleName), std::move(assetPath),
                 std::move(settingObject), One(std::move(callbackOnFinished)), nullptr, false});
    }
    bool HasLoadRequest() const { return !LoadAssetDataQueue.empty(); }

    // A bundle from the device; nothing, with the error recorded, when it is missing or damaged.
    AssetBundleRef LoadAssetBundleOnMemory(const std::string& assetBundleName);

    engine::Routine CreateResidentCache();  // reads the bundles of the list into memory
    std::vector<std::string> ResidentCacheAssetBundleNameList;
    bool CreateResidentCacheDone = true;

    bool FlushResidentCache();

    // Refused, with a warning, while queued loads wait.
    bool FlushCache();         // forgets the other bundles in memory; assets in use stay
    bool RemoveAssetBundle();  // deletes the bundles on the device
    void ClearAllAssetBundles() { FlushCache(), RemoveAssetBundle(); }
    void ReleaseUnused();  // forgets pictures that nobody shows

    // The manager asks the player through this whether to try again what failed; the first argument is the
    // action for his OK. Without it, what failed fails.
    using RetryDialog = engine::Action<engine::Action<>, std::string, std::string, bool>;
    RetryDialog OpenRetryDialogCallback;
    engine::Answer<bool> CallOpenRetryDialogCallback(std::string assetBundlePath, std::string assetPath,
                                                     bool isDownloading);
    void PushRetryDialogOkButton();
    void GiveUpRetries();  // whatever waits for an answer fails

    // How the running process, or the last one, goes on.
    ProcessStateType ProcessState = ProcessStateType::None;
    ProcessStateType ErrorProcessState = ProcessStateType::None;
    ProcessErrorType ErrorType = ProcessErrorType::None;
    std::string ErrorMessage;
    bool ProcessIsDone = false;
    bool ProcessIsSuccess = false;
    bool ProcessIsFirstDownload = false;  // a check found nothing on the device; never cleared
    bool ProcessIsNeedDownload() const { return isDownloadPending || !StartDownloadAssetBundleFlowDone; }
    bool StartDownloadAssetBundleFlowDone = false;  // assets can be loaded
    int DownloadPartitionCount = 1;                 // bundles to fetch, at least 1
    int DownloadPartitionProgress = 0;              // bundles stored
    float CurrentProgress = 0;                      // share received of a running transfer
    int PatchCount = 0, PatchCountProgress = 0;
    int PartitionCount = 0, PartitionCountProgress = 0;
    int AssetBundleFileCount = 0, AssetBundleFileProgress = 0;
    bool RetryFlag = false;  // the player wants to try again: what failed goes first

    // The plan, and how far the device is with it.
    VersionDataList AssetBundleVersionDataList;
    std::vector<PatchData> PatchDataDictionary;  // in the order of their first rows
    int StartdPatchDataID = 0;                   // the first patch: every device needs it
    DownloadState State;

    ResourceType UseResourceType = ResourceType::ServerAssetBundle;
    std::string PlatformDirectoryPath;  // the bundles' folder
    std::string LoadPath;               // the same with '/'

    void OnFrame() override;
    void OnDestroyed() override;

private:
    // Takes its asset out of the bundle and hands it over; false when there is none.
    using Take = std::function<bool(const AssetBundleRef& bundle, const std::string& asset)>;
    struct LoadAssetData {
        const char* operation;
        std::string AssetBundleName, AssetPath;
        engine::Ptr<engine::SceneObject> SettingObject;
        Take take;
        engine::Action<> callbackOnFailed;
        bool RegisterCache = true;

        std::string AssetName() const { return AssetPath.substr(AssetPath.rfind('/') + 1); }
    };

    template <class T>
    static Take One(engine::Action<T> finished) {
        return [finished = std::move(finished)](const AssetBundleRef& bundle, const std::string& name) {
            T asset{};
            if constexpr (std::is_same_v<T, AssetBundleRef>)
                asset = bundle;
            else
                asset = bundle->Load<T>(name);
            if (!asset) return false;
            if (finished.HasLostTarget()) TellLostCallback();
            finished(asset);
            return true;
        };
    }

    static void TellLostCallback();
    static AssetPath Generate(AssetBundleLoadType type, const std::string& basePath);
    bool IsRefused(const LoadAssetData& data) const;
    engine::Routine Load(LoadAssetData data);
    bool IsTurnOf(std::uint64_t frameOfRequest);
    engine::Routine LoadAssetMain(LoadAssetData data);
    engine::Answer<AssetBundleRef> ObtainBundle(std::string name, std::string assetPath);
    const engine::LoadedPicture* FindPicture(std::string_view path);
    AssetBundleRef FindInMemory(const std::string& name) const;
    AssetBundleRef FindOnDevice(const std::string& name);  // in memory, or in its file
    void Enqueue(LoadAssetData data);
    bool IsFree(const char* operation) const;
    engine::Routine ServeQueue(LoadAssetData data);

    // One run of the download, with its transfers: they end with it.
    struct Flow;
    void PrepareState(Flow& flow, const std::string& file);
    engine::Routine FetchFirstPatch(Flow* flow);
    engine::Routine FetchLaterPatches(Flow* flow);
    engine::Routine FetchPatch(Flow* flow, PatchData patch, std::string* hash, int* mark);
    engine::Routine DownloadAssetBundleFromPatchData(Flow* flow, PatchData patch, int* mark);
    engine::Routine FetchPartition(Flow* flow, AssetBundleDataStructure::PartitionData partition);
    engine::Routine StartDownloadAssetBundle(Flow* flow, std::string name);
    struct Download {
        std::optional<std::string> bytes;
        int status = 0;  // of the host's reply
        std::string error;
    };
    engine::Answer<Download> DownloadAssetBundleBytes(std::string address, int silentSeconds);
    enum class Outcome {
        Stored,
        NotReceived,  // nothing came, or no bundle
        Refused,      // by the device: it may be full
        Lacking       // the server has none: no retry brings it
    };
    engine::Answer<Outcome> FetchBundle(std::string name, int silentSeconds = TimeoutCount);
    engine::Answer<Outcome> FetchAnew(std::string name);
    engine::Answer<Outcome> SaveAsseBundleLocalStorage(std::string name, std::string bytes);
    void RecordUnstored(const std::string& name, const std::string& step, const std::string& error);
    void FindPending(Flow& flow);
    void Fail(Flow& flow);

    static void WarnOfRunningProcess(const char* operation);
    void CreateDownloadPatchDataDict();
    engine::Routine CalcDownloadProgressWork();
    bool CreateDirectory(const std::string& path);
    bool CreateDownloadStateFile(const std::string& path);
    bool SaveDownloadStateFile();
    bool LoadLocalDownloadStateFile();
    bool WriteStateFile(const DownloadState& state, const std::string& path, const char* step);
    std::string StateFileOf(std::string set) const;

    void InitErrorProcess();
    void SetErrorProcessState();
    void AssetBundleErrorProcess(const std::string& errorStep, const std::string& path,
                                 const std::string& errorContent, ProcessErrorType errorType);

    std::string ServerURL;
    std::set<std::string> fetchedAnew;  // since the list came: what one of these lacks the server lacks, too
    double nextTry = 0;                 // to replace what has an older version
    std::string DownloadStateFilePathAndName;
    bool isDownloadPending = false;  // a check found work; never cleared
    Flow* running = nullptr;

    std::map<std::string, AssetBundleRef> ResidentCache, SecondaryTemporaryCache;  // by lower-case name
    bool IsLoadAssetMainProccessingNow = false;
    std::uint64_t frameOfLoads = 0;
    int loadsInFrame = 0;
    std::deque<LoadAssetData> LoadAssetDataQueue;
    bool isServingQueue = false;
    int retries = 0, refusals = 0;  // the player's answers so far

    BOOST_DESCRIBE_CLASS(AssetBundleManager, (Singleton<AssetBundleManager>), (), (), ())
};

}  // namespace game
