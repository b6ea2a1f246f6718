#include <algorithm>
#include <chrono>
#include <filesystem>

#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "engine/web/WebRequest.h"
#include "game/assets/AssetBundleManager.h"
#include "game/assets/ZipHelper.h"
#include "game/core/DateTime.h"
#include "game/core/EncryptUtility.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/ThreadManager.h"

// How bundles reach the device.
namespace game {

struct AssetBundleManager::Flow {
    engine::Ptr<AssetBundleManager> manager;
    bool isCheck;
    bool isPending = false;  // a check has found something to fetch
    bool isFailed = false;
    std::vector<engine::RoutineHandle> transfers;  // of the partition

    Flow(AssetBundleManager* manager, bool isCheck) : manager(manager), isCheck(isCheck) {
        manager->running = this;
    }
    // Also when the screen has gone in the middle: another download must be able to start.
    ~Flow() {
        for (auto& transfer : transfers) transfer.Stop();
        if (manager.Raw()->running != this) return;
        manager.Raw()->running = nullptr;
        manager.Raw()->ProcessState = ProcessStateType::None;
    }
    Flow(const Flow&) = delete;
    Flow& operator=(const Flow&) = delete;

    bool IsOver() const { return isPending || isFailed; }
    int DownLoadCount() const {
        return static_cast<int>(std::count_if(transfers.begin(), transfers.end(),
                                              [](const auto& transfer) { return transfer.IsRunning(); }));
    }
};

namespace {

std::string AddTimeStamp(const std::string& url) {
    std::string time = DateTime::Now().ToString("yyyy/MM/dd HH:mm:ss");
    std::replace_if(
        time.begin(), time.end(), [](char c) { return c == ' ' || c == '/' || c == ':'; }, '-');
    return url + "?" + time;
}

bool CarriesArchive(const std::string& name) { return name.find(AssetBundleManager::ZipName) != name.npos; }

// An archive becomes the folder that its bundle is called after.
std::string FolderOf(const std::string& bundle) {
    return bundle.substr(0, bundle.size() - std::string_view(AssetBundleManager::ZipName).size());
}
std::string PlaceOf(const std::string& bundle) { return CarriesArchive(bundle) ? FolderOf(bundle) : bundle; }

// ".._android_zip" is a harmless name, but not that of a harmless folder.
bool StaysInFolder(const std::string& name) {
    return engine::IsSafeRelativeName(name) &&
           (!CarriesArchive(name) || engine::IsSafeRelativeName(FolderOf(name)));
}

// What came isn't what was asked for: the page of a hotel's network, perhaps.
struct NoBundle : std::runtime_error {
    using std::runtime_error::runtime_error;
};

AssetBundle Open(const std::string& bytes, const std::string& name) {
    try {
        return AssetBundle(AsBytes(bytes), name);
    } catch (const std::exception& error) {
        throw NoBundle(error.what());
    }
}

// A bundle that carries an archive becomes a folder; any other is kept as it came.
void Store(const std::string& path, const std::string& name, const std::string& bytes) {
    AssetBundle bundle = Open(bytes, name);
    if (!CarriesArchive(name)) return engine::WriteFile(path, AsBytes(bytes));
    const auto* archive = bundle.File(name.substr(name.rfind('/') + 1) + ".bytes");
    if (!archive) throw NoBundle("no archive in it");
    ZipHelper::Extract(FolderOf(path), *archive);
}

// Work that blocks for longer than a frame may: what it throws becomes its error.
struct FileWork {
    bool isDone = false;
    bool isNoBundle = false;
    const char* step = "saveBinary";
    std::string error;
};
std::shared_ptr<FileWork> Start(std::function<void()> job) {
    auto work = std::make_shared<FileWork>();
    auto run = [work, job = std::move(job)] {
        try {
            job();
        } catch (const std::filesystem::filesystem_error& error) {
            work->step = "createDirectory";
            work->error = error.what();
        } catch (const NoBundle& error) {
            work->isNoBundle = true;
            work->error = error.what();
        } catch (const std::exception& error) {
            work->error = error.what();
        }
    };
    ThreadManager::Instance()->Run(std::move(run), [work](bool) { work->isDone = true; });
    return work;
}

}  // namespace

engine::Routine AssetBundleManager::StartDownloadAssetBundleFlow(std::string fileTypeName, bool isCheck) {
    if (ProcessState != ProcessStateType::None) {
        WarnOfRunningProcess("StartDownloadAssetBundleFlow");
        co_return;
    }
    CreateDownloadPatchDataDict();
    InitErrorProcess();
    StartDownloadAssetBundleFlowDone = ProcessIsDone = ProcessIsSuccess = RetryFlag = false;
    Flow flow(this, isCheck);
    ProcessState = ProcessStateType::CreateDirectory;
    if (!CreateDirectory(PlatformDirectoryPath)) Fail(flow);
    co_await engine::NextFrame();
    if (!flow.IsOver()) PrepareState(flow, StateFileOf(fileTypeName));
    if (flow.IsOver()) co_return;
    co_await CalcDownloadProgressWork();
    if (!State.IsFirstDownloadDone) co_await FetchFirstPatch(&flow);
    if (!flow.IsOver()) co_await FetchLaterPatches(&flow);
    if (flow.IsOver()) co_return;
    // A host that lacks everything is broken, or blocked on the way: the player is asked, all begins anew.
    if (DownloadPartitionProgress > 0 && std::filesystem::is_empty(LoadPath)) {
        State = {};
        SaveDownloadStateFile();
        Fail(flow);
        co_return;
    }
    ProcessState = ProcessStateType::None;
    ProcessIsDone = ProcessIsSuccess = StartDownloadAssetBundleFlowDone = true;
}

// Reads how far the device is; on a fresh one, and when the player wants everything anew, that is nowhere.
void AssetBundleManager::PrepareState(Flow& flow, const std::string& file) {
    DownloadStateFilePathAndName = file;
    if (!std::filesystem::is_regular_file(file) ||
        SaveDataUtility::GetString(SaveDataUtility::IsFirstDownload) == "true") {
        if (flow.isCheck) {
            ProcessIsFirstDownload = true;
            return FindPending(flow);
        }
        ProcessState = ProcessStateType::CreateDownloadStateFile;
        if (!CreateDownloadStateFile(file)) return Fail(flow);
    }
    ProcessState = ProcessStateType::LoadLocalDownloadStateFile;
    if (!LoadLocalDownloadStateFile()) Fail(flow);
}

engine::Routine AssetBundleManager::FetchFirstPatch(Flow* flow) {
    auto patch = std::find_if(PatchDataDictionary.begin(), PatchDataDictionary.end(),
                              [this](const PatchData& p) { return p.PatchNumber == StartdPatchDataID; });
    if (patch == PatchDataDictionary.end()) {
        // Without a table nobody knows what is missing: that must not count as a complete download.
        Debug::LogError(StartdPatchDataID, ",patchData error ", DownloadStateFilePathAndName,
                        " (m_assetbundle_version_android has no rows)");
        Fail(*flow);
        co_return;
    }
    co_await FetchPatch(flow, *patch, &State.FirstDownloadHashString,
                        &State.FirstDownloadLoadedPartitionNumber);
    if (flow->IsOver()) co_return;
    State.IsFirstDownloadDone = true;
    if (!SaveDownloadStateFile()) Fail(*flow);
}

engine::Routine AssetBundleManager::FetchLaterPatches(Flow* flow) {
    PatchCount = static_cast<int>(PatchDataDictionary.size());
    PatchCountProgress = 0;
    for (int i = 0; i < PatchCount; ++i) {
        PatchData patch = PatchDataDictionary[i];
        if (patch.PatchNumber != StartdPatchDataID && patch.PatchNumber > State.CurrentPatch()) {
            co_await FetchPatch(flow, patch, &State.NextPatchHashString,
                                &State.NextPatchLoadedPartitionNumber);
            if (flow->IsOver()) co_return;
            State.CurrentPatchNumber = std::to_string(patch.PatchNumber);
            if (!SaveDownloadStateFile()) {
                Fail(*flow);
                co_return;
            }
        }
        ++PatchCountProgress;
        ProcessState = ProcessStateType::ProgressCheck;
        co_await engine::NextFrame();
    }
}

// An interrupted patch goes on behind its mark, unless anything in it has changed since.
engine::Routine AssetBundleManager::FetchPatch(Flow* flow, PatchData patch, std::string* hash, int* mark) {
    if (*hash != patch.PatchDataHashString) {
        *hash = patch.PatchDataHashString;
        *mark = 0;
        if (!SaveDownloadStateFile()) {
            Fail(*flow);
            co_return;
        }
    }
    if (flow->isCheck)
        FindPending(*flow);
    else
        co_await DownloadAssetBundleFromPatchData(flow, std::move(patch), mark);
}

engine::Routine AssetBundleManager::DownloadAssetBundleFromPatchData(Flow* flow, PatchData patch, int* mark) {
    ResidentCache.clear();  // their files change
    SecondaryTemporaryCache.clear();
    PartitionCount = static_cast<int>(patch.PartitionDataDict.size());
    PartitionCountProgress = 0;
    int done = *mark;
    for (const auto& partition : patch.PartitionDataDict) {
        AssetBundleFileCount = AssetBundleFileProgress = 0;
        if (partition.PartitionNumber <= done) continue;
        co_await FetchPartition(flow, partition);
        if (flow->isFailed) co_return;
        *mark = partition.PartitionNumber;
        if (!SaveDownloadStateFile()) {
            Fail(*flow);
            co_return;
        }
        co_await engine::NextFrame();
        ++PartitionCountProgress;
        ProcessState = ProcessStateType::ProgressCheck;
        co_await engine::NextFrame();
    }
}

// At most one transfer starts in a frame.
engine::Routine AssetBundleManager::FetchPartition(Flow* flow,
                                                   AssetBundleDataStructure::PartitionData partition) {
    AssetBundleFileCount = static_cast<int>(partition.AssetBundleDataList.size());
    flow->transfers.clear();
    for (const auto& bundle : partition.AssetBundleDataList) {
        ProcessState = ProcessStateType::DownloadAssetBundle;
        co_await engine::Until(
            [this, flow] { return flow->isFailed || (flow->DownLoadCount() < DownLoadMax && !RetryFlag); });
        if (flow->isFailed) co_return;
        flow->transfers.push_back(StartRoutine(StartDownloadAssetBundle(flow, bundle.AssetBundleName)));
        ProcessState = ProcessStateType::ProgressCheck;
        co_await engine::NextFrame();
    }
    co_await engine::Until([flow] { return flow->isFailed || flow->DownLoadCount() == 0; });
    if (AssetBundleFileProgress < AssetBundleFileCount) Fail(*flow);
}

engine::Routine AssetBundleManager::StartDownloadAssetBundle(Flow* flow, std::string name) {
    if (!StaysInFolder(name)) {
        RecordUnstored(name, "saveBinary", "it would leave the folder of bundles");
        Fail(*flow);
        co_return;
    }
    auto outcome = Outcome::NotReceived;
    for (bool again = true; again && outcome == Outcome::NotReceived;) {
        outcome = co_await FetchBundle(name);
        RetryFlag = false;
        if (outcome == Outcome::NotReceived)
            again = co_await CallOpenRetryDialogCallback(name, "(StartDownloadAssetBundleFlow)", true);
    }
    // What the host lacks is asked for again when a screen shows it: it keeps nobody out of the game.
    if (outcome != Outcome::Stored && outcome != Outcome::Lacking) {
        Fail(*flow);
        co_return;
    }
    // An older version would count as there for good: it is kept aside.
    std::error_code error;
    const std::string place = PlaceOf(name);
    if (outcome == Outcome::Lacking && std::filesystem::exists(LoadPath + place, error)) {
        const std::filesystem::path aside = LoadPath + OlderFolder + place;
        std::filesystem::create_directories(aside.parent_path(), error);
        std::filesystem::rename(LoadPath + place, aside, error);
    }
    CurrentProgress = 0;
    ++DownloadPartitionProgress;
    ++AssetBundleFileProgress;
}

engine::Answer<AssetBundleManager::Download> AssetBundleManager::DownloadAssetBundleBytes(std::string address,
                                                                                          int silentSeconds) {
    CurrentProgress = 0;
    std::string stamped = AddTimeStamp(address);
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(int(TimeoutCount));
    // The game server names the asset host, so it also decides whether that has https.
    engine::WebRequest www(stamped, {.silentSeconds = silentSeconds,
                                     .timeoutSeconds = TimeoutCount,
                                     .mostBytes = MostBytes,
                                     .allowPlainHttp = true});
    while (!www.IsDone()) {
        CurrentProgress = www.Progress();
        co_await engine::NextFrame();
    }
    const int status = www.Status();
    if (www.Error().empty()) co_return Download{www.TakeBytes(), status};
    if (std::chrono::steady_clock::now() >= end)
        AssetBundleErrorProcess("ERROR_STEP : ErrorStepDownloadAssetBundle", "path : " + stamped,
                                "WWW Timeout", ProcessErrorType::WWWTimeout);
    else
        AssetBundleErrorProcess("ERROR_STEP : ErrorStepDownLoadAssetBundle", "path : " + stamped,
                                "www.error : " + www.Error(), ProcessErrorType::WWWTimeout);
    co_return Download{std::nullopt, status, www.Error()};
}

engine::Answer<AssetBundleManager::Outcome> AssetBundleManager::FetchBundle(std::string name,
                                                                            int silentSeconds) {
    static constexpr int none[] = {403, 404, 410};  // some hosts forbid what they lack
    Download download = co_await DownloadAssetBundleBytes(ServerURL + "Android/" + name, silentSeconds);
    if (download.bytes) co_return co_await SaveAsseBundleLocalStorage(name, std::move(*download.bytes));
    if (std::ranges::count(none, download.status) == 0) {
        Debug::LogWarning("No bundle came from ", ServerURL, ": ", download.error);
        co_return Outcome::NotReceived;
    }
    Debug::LogError("The asset host lacks ", name);
    co_return Outcome::Lacking;
}

engine::Answer<AssetBundleManager::Outcome> AssetBundleManager::SaveAsseBundleLocalStorage(
    std::string name, std::string bytes) {
    auto job = [folder = LoadPath, name, bytes = std::move(bytes)] {
        Store(folder + name, name, bytes);
        std::filesystem::remove_all(folder + OlderFolder + PlaceOf(name));
    };
    auto work = Start(std::move(job));
    co_await engine::Until([work = work.get()] { return work->isDone; });
    if (work->error.empty()) co_return Outcome::Stored;
    if (!work->isNoBundle) {
        RecordUnstored(name, work->step, work->error);
        co_return Outcome::Refused;
    }
    AssetBundleErrorProcess("ERROR_STEP : ErrorStepDownLoadAssetBundle", "path : " + name,
                            "www.error : " + work->error, ProcessErrorType::WWWTimeout);
    co_return Outcome::NotReceived;
}

// Replaces a bundle that is missing or damaged on the device, alone or with the archive that brought it.
// A screen waits for it: a host that says nothing is asked about sooner than in a download.
engine::Answer<AssetBundleManager::Outcome> AssetBundleManager::FetchAnew(std::string name) {
    constexpr int silentSeconds = 20;
    for (const auto& row : AssetBundleVersionDataList) {
        std::string listed = row.AssetBundleName;
        if (listed != name && !(CarriesArchive(listed) && name.starts_with(FolderOf(listed) + "/"))) continue;
        if (!StaysInFolder(listed) || fetchedAnew.contains(listed)) break;
        const Outcome outcome = co_await FetchBundle(listed, silentSeconds);
        if (outcome == Outcome::Lacking || outcome == Outcome::Stored) fetchedAnew.insert(listed);
        co_return outcome;
    }
    co_return Outcome::Lacking;
}

void AssetBundleManager::RecordUnstored(const std::string& name, const std::string& step,
                                        const std::string& error) {
    AssetBundleErrorProcess("ERROR_STEP : SaveAsseBundleLocalStorage:" + step, "path : " + name,
                            "UnauthorizedAccessException : " + error, ProcessErrorType::IOException);
}

void AssetBundleManager::FindPending(Flow& flow) {
    flow.isPending = isDownloadPending = true;
    ProcessState = ProcessStateType::None;
}

// The first failure ends a download; assets that are there can be loaded again.
void AssetBundleManager::Fail(Flow& flow) {
    if (flow.isFailed) return;
    flow.isFailed = true;
    SetErrorProcessState();
    StartDownloadAssetBundleFlowDone = true;
}

}  // namespace game
