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

// The part of AssetBundleManager that downloads bundles to the device.
namespace game {

struct AssetBundleManager::DownloadFlow {
    engine::Ptr<AssetBundleManager> manager;
    bool isCheck;            // if true, only check whether there is anything to download
    bool isPending = false;  // true once the check has found data to download
    bool isFailed = false;
    std::vector<engine::RoutineHandle> transfers;  // each downloads one bundle

    DownloadFlow(AssetBundleManager* manager, bool isCheck) : manager(manager), isCheck(isCheck) {
        manager->currentFlow = this;
    }
    // If the download screen is closed during a download, stops the transfers and resets the manager, so
    // another download can start.
    ~DownloadFlow() {
        for (auto& transfer : transfers) transfer.Stop();
        if (manager.Raw()->currentFlow != this) return;
        manager.Raw()->currentFlow = nullptr;
        manager.Raw()->ProcessState = ProcessStateType::None;
    }
    DownloadFlow(const DownloadFlow&) = delete;
    DownloadFlow& operator=(const DownloadFlow&) = delete;

    bool IsOver() const { return isPending || isFailed; }
    // Saves the download state. If this fails, aborts the download and returns false.
    bool SaveState() {
        const bool isSaved = manager->SaveDownloadStateFile();
        if (!isSaved) manager->Fail(*this);
        return isSaved;
    }
    int DownLoadCount() const {
        return static_cast<int>(std::count_if(transfers.begin(), transfers.end(),
                                              [](const auto& transfer) { return transfer.IsRunning(); }));
    }
};

namespace {

// Makes the address unique, so that no cache on the way returns an old version of the file.
std::string AddTimeStamp(const std::string& url) {
    return url + "?" + DateTime::Now().ToString("yyyy-MM-dd-HH-mm-ss");
}

bool ContainsArchive(const std::string& name) { return name.find(AssetBundleManager::ZipName) != name.npos; }

// Returns the folder into which a bundle's archive is extracted: the name of the bundle without the suffix.
std::string ArchiveFolderOf(const std::string& bundle) {
    return bundle.substr(0, bundle.size() - std::string_view(AssetBundleManager::ZipName).size());
}
// Returns the path of the file or folder where a bundle is stored, relative to the bundle folder.
std::string StoragePathOf(const std::string& bundle) {
    return ContainsArchive(bundle) ? ArchiveFolderOf(bundle) : bundle;
}

// Returns false if a bundle with this name would be stored outside the bundle folder. For an archive, the
// name of its folder is also checked: ".._android_zip" is a safe file name, but its folder would be "..".
bool IsSafeBundleName(const std::string& name) {
    return engine::IsSafeRelativeName(name) && engine::IsSafeRelativeName(StoragePathOf(name));
}

// Returns true if a file on the asset host is the given bundle, or an archive that contains it.
bool ProvidesBundle(const std::string& hostedName, const std::string& bundle) {
    if (hostedName == bundle) return true;
    return ContainsArchive(hostedName) && bundle.starts_with(ArchiveFolderOf(hostedName) + "/");
}

// Thrown if downloaded data isn't a bundle, but for example the login page of a public Wi-Fi network.
struct InvalidBundleError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

AssetBundle OpenBundle(const std::string& bytes, const std::string& name) {
    try {
        return AssetBundle(AsBytes(bytes), name);
    } catch (const std::exception& error) {
        throw InvalidBundleError(error.what());
    }
}

// Saves a bundle on the device. If the bundle contains an archive, the files in the archive are saved
// instead.
void SaveBundle(const std::string& path, const std::string& name, const std::string& bytes) {
    AssetBundle bundle = OpenBundle(bytes, name);
    if (!ContainsArchive(name)) return engine::WriteFile(path, AsBytes(bytes));
    const auto* archive = bundle.File(name.substr(name.rfind('/') + 1) + ".bytes");
    if (!archive) throw InvalidBundleError("the bundle contains no archive");
    ZipHelper::Extract(ArchiveFolderOf(path), *archive);
}

// State of a file operation that runs on a background thread. If the operation fails, `error` contains the
// message of the exception.
struct FileOperation {
    bool isDone = false;
    bool isInvalidBundle = false;
    const char* step = "saveBinary";  // the step that has failed, for error messages
    std::string error;
};

std::shared_ptr<FileOperation> StartFileOperation(std::function<void()> job) {
    auto operation = std::make_shared<FileOperation>();
    auto run = [operation, job = std::move(job)] {
        try {
            job();
        } catch (const std::filesystem::filesystem_error& error) {
            operation->step = "createDirectory";
            operation->error = error.what();
        } catch (const InvalidBundleError& error) {
            operation->isInvalidBundle = true;
            operation->error = error.what();
        } catch (const std::exception& error) {
            operation->error = error.what();
        }
    };
    ThreadManager::Instance()->Run(std::move(run), [operation](bool) { operation->isDone = true; });
    return operation;
}

}  // namespace

// Downloads all new patches, or checks whether there are any.
engine::Routine AssetBundleManager::StartDownloadAssetBundleFlow(std::string fileTypeName, bool isCheck) {
    if (ProcessState != ProcessStateType::None) {
        WarnOfRunningProcess("StartDownloadAssetBundleFlow");
        co_return;
    }

    CreateDownloadPatchDataDict();
    InitErrorProcess();
    StartDownloadAssetBundleFlowDone = false;
    ProcessIsDone = false;
    ProcessIsSuccess = false;
    RetryFlag = false;
    DownloadFlow flow(this, isCheck);
    ProcessState = ProcessStateType::CreateDirectory;
    if (!CreateDirectory(PlatformDirectoryPath)) Fail(flow);
    co_await engine::NextFrame();
    if (flow.IsOver()) co_return;
    PrepareDownloadState(flow, StateFileOf(fileTypeName));
    if (flow.IsOver()) co_return;

    co_await CalcDownloadProgressWork();
    if (!State.IsFirstDownloadDone) co_await FetchFirstPatch(&flow);
    if (flow.IsOver()) co_return;
    co_await FetchLaterPatches(&flow);
    if (flow.IsOver()) co_return;

    // If not a single bundle could be downloaded, the asset host is broken or blocked by the network. The
    // player is asked whether to retry, and the download restarts from the beginning.
    const bool hasReceivedNothing = DownloadPartitionProgress > 0 && std::filesystem::is_empty(LoadPath);
    if (hasReceivedNothing) {
        State = {};
        SaveDownloadStateFile();
        Fail(flow);
        co_return;
    }
    ProcessState = ProcessStateType::None;
    ProcessIsDone = true;
    ProcessIsSuccess = true;
    StartDownloadAssetBundleFlowDone = true;
}

// Loads the download state from its file. Creates the file if it doesn't exist, and resets it if the player
// has chosen to download everything again.
void AssetBundleManager::PrepareDownloadState(DownloadFlow& flow, const std::string& stateFile) {
    DownloadStateFilePathAndName = stateFile;
    const bool startsOver = !std::filesystem::is_regular_file(stateFile) ||
                            SaveDataUtility::GetString(SaveDataUtility::IsFirstDownload) == "true";
    if (startsOver) {
        if (flow.isCheck) {
            ProcessIsFirstDownload = true;
            return EndCheckAsPending(flow);
        }
        ProcessState = ProcessStateType::CreateDownloadStateFile;
        if (!CreateDownloadStateFile(stateFile)) return Fail(flow);
    }

    ProcessState = ProcessStateType::LoadLocalDownloadStateFile;
    if (!LoadLocalDownloadStateFile()) Fail(flow);
}

engine::Routine AssetBundleManager::FetchFirstPatch(DownloadFlow* flow) {
    auto patch = std::find_if(PatchDataDictionary.begin(), PatchDataDictionary.end(),
                              [this](const PatchData& p) { return p.PatchNumber == StartdPatchDataID; });
    if (patch == PatchDataDictionary.end()) {
        // The server's list of bundles must not be empty. Otherwise, the download would succeed without
        // having downloaded anything.
        Debug::LogError(StartdPatchDataID, ",patchData error ", DownloadStateFilePathAndName,
                        " (m_assetbundle_version_android has no rows)");
        Fail(*flow);
        co_return;
    }

    co_await FetchPatch(flow, *patch, &State.FirstDownloadHashString,
                        &State.FirstDownloadLoadedPartitionNumber);
    if (flow->IsOver()) co_return;
    State.IsFirstDownloadDone = true;
    flow->SaveState();
}

engine::Routine AssetBundleManager::FetchLaterPatches(DownloadFlow* flow) {
    PatchCount = static_cast<int>(PatchDataDictionary.size());
    PatchCountProgress = 0;
    for (int i = 0; i < PatchCount; ++i) {
        const PatchData patch = PatchDataDictionary[i];
        const bool isPending =
            patch.PatchNumber != StartdPatchDataID && patch.PatchNumber > State.CurrentPatch();
        if (isPending) {
            co_await FetchPatch(flow, patch, &State.NextPatchHashString,
                                &State.NextPatchLoadedPartitionNumber);
            if (flow->IsOver()) co_return;
            State.CurrentPatchNumber = std::to_string(patch.PatchNumber);
            if (!flow->SaveState()) co_return;
        }
        ++PatchCountProgress;
        ProcessState = ProcessStateType::ProgressCheck;
        co_await engine::NextFrame();
    }
}

// Downloads a patch. Resumes an interrupted download after the last complete partition, unless the patch has
// changed since. The pointers refer to the fields of the download state that store the hash and this
// partition.
engine::Routine AssetBundleManager::FetchPatch(DownloadFlow* flow, PatchData patch, std::string* storedHash,
                                               int* lastLoadedPartition) {
    const bool hasChanged = *storedHash != patch.PatchDataHashString;
    if (hasChanged) {
        *storedHash = patch.PatchDataHashString;
        *lastLoadedPartition = 0;
        if (!flow->SaveState()) co_return;
    }

    if (flow->isCheck)
        EndCheckAsPending(*flow);
    else
        co_await DownloadAssetBundleFromPatchData(flow, std::move(patch), lastLoadedPartition);
}

// Downloads the partitions of a patch that aren't on the device yet.
engine::Routine AssetBundleManager::DownloadAssetBundleFromPatchData(DownloadFlow* flow, PatchData patch,
                                                                     int* lastLoadedPartition) {
    ResidentCache.clear();  // cached bundles may be outdated after the download
    SecondaryTemporaryCache.clear();

    PartitionCount = static_cast<int>(patch.PartitionDataDict.size());
    PartitionCountProgress = 0;
    const int resumesAfter = *lastLoadedPartition;
    for (const auto& partition : patch.PartitionDataDict) {
        AssetBundleFileCount = 0;
        AssetBundleFileProgress = 0;
        if (partition.PartitionNumber <= resumesAfter) continue;

        co_await FetchPartition(flow, partition);
        if (flow->isFailed) co_return;
        *lastLoadedPartition = partition.PartitionNumber;
        if (!flow->SaveState()) co_return;
        co_await engine::NextFrame();
        ++PartitionCountProgress;
        ProcessState = ProcessStateType::ProgressCheck;
        co_await engine::NextFrame();
    }
}

// Downloads a group of bundles (a partition) concurrently. Starts at most one transfer per frame.
engine::Routine AssetBundleManager::FetchPartition(DownloadFlow* flow,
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

// Downloads one bundle of a partition.
engine::Routine AssetBundleManager::StartDownloadAssetBundle(DownloadFlow* flow, std::string name) {
    if (!IsSafeBundleName(name)) {
        RecordStorageError(name, "saveBinary", "the file would be outside of the bundle folder");
        Fail(*flow);
        co_return;
    }

    // A bundle that is missing from the host doesn't stop the download. It is requested again when a screen
    // needs it.
    const Outcome outcome = co_await FetchBundleWithRetries(name);
    if (outcome != Outcome::Stored && outcome != Outcome::NotOnServer) {
        Fail(*flow);
        co_return;
    }
    if (outcome == Outcome::NotOnServer) KeepOldVersion(name);
    CurrentProgress = 0;
    ++DownloadPartitionProgress;
    ++AssetBundleFileProgress;
}

// Downloads a bundle. As long as it isn't received, asks the player whether to try again.
engine::Task<AssetBundleManager::Outcome> AssetBundleManager::FetchBundleWithRetries(std::string name) {
    constexpr bool isDownloading = true;
    while (true) {
        const Outcome outcome = co_await FetchBundle(name);
        RetryFlag = false;
        if (outcome != Outcome::NotReceived) co_return outcome;
        const bool shouldRetry =
            co_await CallOpenRetryDialogCallback(name, "(StartDownloadAssetBundleFlow)", isDownloading);
        if (!shouldRetry) co_return outcome;
    }
}

// Moves the old version of a bundle to OldVersionsFolder, because its current version is missing from the
// host. Screens use the old version until the current one can be downloaded.
void AssetBundleManager::KeepOldVersion(const std::string& bundle) {
    std::error_code error;
    const std::string storagePath = StoragePathOf(bundle);
    if (!std::filesystem::exists(LoadPath + storagePath, error)) return;
    const std::filesystem::path oldVersionPath = LoadPath + OldVersionsFolder + storagePath;
    std::filesystem::create_directories(oldVersionPath.parent_path(), error);
    std::filesystem::rename(LoadPath + storagePath, oldVersionPath, error);
}

// Downloads a file. If that fails, stores the error.
engine::Task<AssetBundleManager::Download> AssetBundleManager::DownloadAssetBundleBytes(
    std::string address, int idleTimeoutSeconds) {
    CurrentProgress = 0;
    const std::string timestampedAddress = AddTimeStamp(address);
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(int(TimeoutCount));
    // Plain HTTP is allowed, because the address comes from the game server, which decides whether its asset
    // host uses HTTPS.
    engine::WebRequest request(timestampedAddress, {.idleTimeoutSeconds = idleTimeoutSeconds,
                                                    .timeoutSeconds = TimeoutCount,
                                                    .maxBytes = MaxBundleBytes,
                                                    .allowPlainHttp = true});
    while (!request.IsDone()) {
        CurrentProgress = request.Progress();
        co_await engine::NextFrame();
    }

    const int status = request.Status();
    if (request.Error().empty()) co_return Download{.bytes = request.TakeBytes(), .status = status};
    const bool isTimeout = std::chrono::steady_clock::now() >= deadline;
    if (isTimeout)
        AssetBundleErrorProcess("ERROR_STEP : ErrorStepDownloadAssetBundle", "path : " + timestampedAddress,
                                "WWW Timeout", ProcessErrorType::WWWTimeout);
    else
        AssetBundleErrorProcess("ERROR_STEP : ErrorStepDownLoadAssetBundle", "path : " + timestampedAddress,
                                "www.error : " + request.Error(), ProcessErrorType::WWWTimeout);
    co_return Download{.status = status, .error = request.Error()};
}

engine::Task<AssetBundleManager::Outcome> AssetBundleManager::FetchBundle(std::string name,
                                                                          int idleTimeoutSeconds) {
    static constexpr int missingStatuses[] = {403, 404, 410};  // some hosts return 403 for missing files
    Download download = co_await DownloadAssetBundleBytes(ServerURL + "Android/" + name, idleTimeoutSeconds);
    if (download.bytes) co_return co_await SaveAsseBundleLocalStorage(name, std::move(*download.bytes));

    const bool isMissing = std::ranges::count(missingStatuses, download.status) > 0;
    if (isMissing) {
        Debug::LogError("Missing on the asset host: ", name);
        co_return Outcome::NotOnServer;
    }
    Debug::LogWarning("Can't download a bundle from ", ServerURL, ": ", download.error);
    co_return Outcome::NotReceived;
}

// Saves a downloaded bundle on a background thread, and deletes its old version.
engine::Task<AssetBundleManager::Outcome> AssetBundleManager::SaveAsseBundleLocalStorage(std::string name,
                                                                                         std::string bytes) {
    auto job = [folder = LoadPath, name, bytes = std::move(bytes)] {
        SaveBundle(folder + name, name, bytes);
        std::filesystem::remove_all(folder + OldVersionsFolder + StoragePathOf(name));
    };
    const std::shared_ptr<FileOperation> operation = StartFileOperation(std::move(job));
    co_await engine::Until([operation = operation.get()] { return operation->isDone; });

    if (operation->error.empty()) co_return Outcome::Stored;
    if (!operation->isInvalidBundle) {
        RecordStorageError(name, operation->step, operation->error);
        co_return Outcome::NotStored;
    }
    AssetBundleErrorProcess("ERROR_STEP : ErrorStepDownLoadAssetBundle", "path : " + name,
                            "www.error : " + operation->error, ProcessErrorType::WWWTimeout);
    co_return Outcome::NotReceived;
}

// Downloads a bundle that is missing or corrupt on the device, or the archive that contains the bundle. Uses
// a shorter idle timeout than a regular download, because a screen is waiting for the bundle.
engine::Task<AssetBundleManager::Outcome> AssetBundleManager::RedownloadBundle(std::string name) {
    const auto row = std::ranges::find_if(AssetBundleVersionDataList, [&name](const auto& version) {
        return ProvidesBundle(version.AssetBundleName, name);
    });
    if (row == AssetBundleVersionDataList.end()) co_return Outcome::NotOnServer;
    const std::string hostedName = row->AssetBundleName;
    if (!IsSafeBundleName(hostedName) || redownloadedBundles.contains(hostedName))
        co_return Outcome::NotOnServer;

    constexpr int idleTimeoutSeconds = 20;
    const Outcome outcome = co_await FetchBundle(hostedName, idleTimeoutSeconds);
    if (outcome == Outcome::NotOnServer || outcome == Outcome::Stored) redownloadedBundles.insert(hostedName);
    co_return outcome;
}

void AssetBundleManager::RecordStorageError(const std::string& name, const std::string& step,
                                            const std::string& error) {
    AssetBundleErrorProcess("ERROR_STEP : SaveAsseBundleLocalStorage:" + step, "path : " + name,
                            "UnauthorizedAccessException : " + error, ProcessErrorType::IOException);
}

// Ends a check that has found data to download.
void AssetBundleManager::EndCheckAsPending(DownloadFlow& flow) {
    flow.isPending = true;
    isDownloadPending = true;
    ProcessState = ProcessStateType::None;
}

// Aborts a download after an error, and allows screens to load assets from the device again.
void AssetBundleManager::Fail(DownloadFlow& flow) {
    if (flow.isFailed) return;
    flow.isFailed = true;
    SetErrorProcessState();
    StartDownloadAssetBundleFlowDone = true;
}

}  // namespace game
