#include "game/assets/AssetBundleManager.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Register.h"
#include "engine/resources/Resources.h"
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "game/core/SaveDataUtility.h"

namespace game {
namespace {

// Returns the patch or partition with this number. If there is none, appends a new one.
template <class Entry>
Entry& FindOrAddEntry(std::vector<Entry>& entries, int Entry::*numberField, int number) {
    auto found = std::find_if(entries.begin(), entries.end(),
                              [&](const Entry& entry) { return entry.*numberField == number; });
    if (found != entries.end()) return *found;
    Entry& added = entries.emplace_back();
    added.*numberField = number;
    return added;
}

int BundleCount(const AssetBundleManager::PatchData& patch) {
    int count = 0;
    for (const auto& partition : patch.PartitionDataDict)
        count += static_cast<int>(partition.AssetBundleDataList.size());
    return count;
}

}  // namespace

void AssetBundleManager::Initialize() {
    UseResourceType = ResourceType::ServerAssetBundle;
    StartDownloadAssetBundleFlowDone = true;
    CreateResidentCacheDone = true;
    PlatformDirectoryPath = engine::PersistentFolder() + "Android";
    LoadPath = PlatformDirectoryPath + "/";
    engine::Resources::SetFallback([this](std::string_view path) { return FindAtlas(path); });
}

// Clears the caches, because their bundles can contain prefabs, which are scene objects and must not outlive
// the engine.
void AssetBundleManager::OnDestroyed() {
    engine::Resources::SetFallback(nullptr);
    ResidentCache.clear();
    SecondaryTemporaryCache.clear();
}

// Groups the bundles in AssetBundleVersionDataList by patch and partition.
void AssetBundleManager::CreateDownloadPatchDataDict() {
    using Structure = AssetBundleDataStructure;
    using Partition = Structure::PartitionData;
    PatchDataDictionary.clear();
    StartdPatchDataID = 0;
    for (const auto& row : AssetBundleVersionDataList) {
        if (PatchDataDictionary.empty()) StartdPatchDataID = row.PatchNumber;
        PatchData& patch = FindOrAddEntry(PatchDataDictionary, &PatchData::PatchNumber, row.PatchNumber);

        const bool isPatchHash = row.AssetBundleName == Structure::PatchDataHashString ||
                                 row.AssetBundleName == Structure::FirstDownloadDataHashString;
        if (isPatchHash) {
            patch.PatchDataHashString = row.AssetBundleHash;
            continue;
        }
        Partition& partition =
            FindOrAddEntry(patch.PartitionDataDict, &Partition::PartitionNumber, row.PartitionNumber);
        partition.AssetBundleDataList.push_back(
            {row.AssetBundleName, row.AssetBundleHash, row.ResidentCacheNumber});
    }
}

// Counts the bundles in all pending patches, including those that are already on the device. The result is
// the total for the progress bar.
engine::Routine AssetBundleManager::CalcDownloadProgressWork() {
    DownloadPartitionCount = 0;
    DownloadPartitionProgress = 0;
    for (std::size_t i = 0; i < PatchDataDictionary.size(); ++i) {
        const PatchData& patch = PatchDataDictionary[i];
        const bool isFirst = patch.PatchNumber == StartdPatchDataID;
        const bool isPending =
            isFirst ? !State.IsFirstDownloadDone : patch.PatchNumber > State.CurrentPatch();
        if (isPending) DownloadPartitionCount += BundleCount(patch);
        if (isPending || isFirst) co_await engine::NextFrame();
    }
    DownloadPartitionCount = std::max(DownloadPartitionCount, 1);
}

void AssetBundleManager::WarnOfRunningProcess(const char* operation) {
    Debug::LogWarning("AssetBundleManager/", operation,
                      " : InnerProcessStateがNoneでない状態で呼び出されました。",
                      "CreateResidentCacheかStartDownloadAssetBundleFlowがすでに呼び出されています。",
                      "呼び出し元を確認して修正してください");
}

// Sets DownloadPartitionCount to the number of bundles to download.
engine::Routine AssetBundleManager::CheckDownload(std::string fileTypeName) {
    if (ProcessState != ProcessStateType::None) {
        WarnOfRunningProcess("StartDownloadAssetBundleFlow");
        co_return;
    }

    CreateDownloadPatchDataDict();
    DownloadStateFilePathAndName = StateFileOf(fileTypeName);
    // Resets the download state if the previous check has found data to download.
    CreateDownloadStateFile(DownloadStateFilePathAndName);
    LoadLocalDownloadStateFile();
    co_await CalcDownloadProgressWork();
}

// DownloadPartitionCount is also 1 if there is nothing to download. In this case, ProcessIsSuccess is true.
bool AssetBundleManager::IsDownloadNeeded() const {
    return DownloadPartitionCount > 1 || !ProcessIsSuccess ||
           SaveDataUtility::GetString(SaveDataUtility::IsFirstDownload) != "false";
}

void AssetBundleManager::CacheClear(const std::string& endFileName) {
    ProcessIsDone = false;
    CreateDownloadStateFile(StateFileOf(endFileName));
}

// Resets the manager, so another download can be started.
void AssetBundleManager::ReDownload() {
    StartDownloadAssetBundleFlowDone = false;
    CreateResidentCacheDone = false;
    ProcessIsSuccess = false;
    ProcessIsDone = false;
    ProcessState = ProcessStateType::None;
    ErrorProcessState = ProcessStateType::None;
    ErrorType = ProcessErrorType::None;
    OpenRetryDialogCallback = nullptr;
    CancelRetries();
}

// Returns the path of the file that contains the download state of a bundle set. The case of the first
// letter doesn't matter: "common" and "Common" are the same set.
std::string AssetBundleManager::StateFileOf(std::string bundleSet) const {
    const bool startsWithLowerCase = !bundleSet.empty() && bundleSet[0] >= 'a' && bundleSet[0] <= 'z';
    if (startsWithLowerCase) bundleSet[0] += 'A' - 'a';
    return PlatformDirectoryPath + "DownloadStateFile" + bundleSet;
}

// Writes the state of a device without any downloads. Keeps the existing file if the latest process is done.
// Returns false if the file can't be written.
bool AssetBundleManager::CreateDownloadStateFile(const std::string& path) {
    if (ProcessIsDone) return true;
    return WriteStateFile(DownloadState(), path, "CreateDownloadStateFile");
}

bool AssetBundleManager::SaveDownloadStateFile() {
    ProcessState = ProcessStateType::SaveDownloadStateFile;
    return WriteStateFile(State, DownloadStateFilePathAndName, "SaveDownloadStateFile");
}

bool AssetBundleManager::WriteStateFile(const DownloadState& state, const std::string& path,
                                        const char* step) {
    try {
        if (std::filesystem::is_directory(path)) std::filesystem::remove_all(path);
        engine::WriteFile(path, engine::AsBytes(state.ToText()));
        return true;
    } catch (const std::exception& error) {
        AssetBundleErrorProcess(std::string("ERROR_STEP : ") + step, "path : " + path,
                                std::string("UnauthorizedAccessException : ") + error.what(),
                                ProcessErrorType::IOException);
        return false;
    }
}

// Loads the download state from its file. If the file doesn't exist, keeps the current state. Returns false
// only if the file exists but can't be read.
bool AssetBundleManager::LoadLocalDownloadStateFile() {
    try {
        if (auto bytes = engine::ReadFile(DownloadStateFilePathAndName))
            State = DownloadState::FromText(engine::AsText(*bytes));
        return true;
    } catch (const std::exception& error) {
        AssetBundleErrorProcess("ERROR_STEP : ErrorStepLoadLocalDonwloadStateFile",
                                "path : file://" + DownloadStateFilePathAndName,
                                std::string("www.error : ") + error.what(), ProcessErrorType::WWWError);
        return false;
    }
}

bool AssetBundleManager::CreateDirectory(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    if (!error && std::filesystem::is_directory(path, error)) return true;
    AssetBundleErrorProcess("ERROR_STEP : CreateDirectory", "path : " + path,
                            "UnauthorizedAccessException : " + error.message(),
                            ProcessErrorType::IOException);
    return false;
}

void AssetBundleManager::InitErrorProcess() {
    ErrorMessage.clear();
    ErrorType = ProcessErrorType::None;
    ErrorProcessState = ProcessStateType::None;
}

void AssetBundleManager::SetErrorProcessState() {
    ErrorProcessState = ProcessState;
    ProcessState = ProcessStateType::None;
    ProcessIsDone = true;
}

void AssetBundleManager::AssetBundleErrorProcess(const std::string& errorStep, const std::string& path,
                                                 const std::string& errorContent,
                                                 ProcessErrorType errorType) {
    ErrorMessage += errorStep + path + errorContent;
    ErrorType = errorType;
}

REGISTER_COMPONENT(AssetBundleManager)

}  // namespace game
