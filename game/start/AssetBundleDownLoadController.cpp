/*
 * Downloads sets of assets one after another with nested routines. DownLoadSets goes through the
 * sets, CoDownloadAssetBundles repeats one set until it succeeds, and ShowProgressUntilDone
 * watches the transfer that AssetBundleManager performs. They communicate through flags:
 * IsIndividualDownLoading holds back the next set, isDownLoading covers the whole run, and
 * DownloadField tells whether the run was given up. Initialize has to come first, because it sets
 * the server's address and connects the retry dialog.
 */
#include "game/start/AssetBundleDownLoadController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/masterdata/assets/AssetBundleVersionDatabase.h"
#include "game/start/AssetRetryDialog.h"
#include "game/start/DownLoadView.h"
#include "game/ui/screens/GameManager.h"

namespace game {

void AssetBundleDownLoadController::Initialize() {
    auto assets = AssetBundleManager::Instance();
    assets->SetServerURL(GameManager::Instance()->AssetBundleHostName);
    // The dialog is shared and this assignment replaces its handler, so declining a retry stops
    // the controller that was initialized last.
    AssetRetryDialog::Instance().OnGivenUp = {this, &AssetBundleDownLoadController::GiveUp};
    // The callback captures nothing, so it doesn't depend on this controller still existing.
    assets->OpenRetryDialogCallback = [](engine::Action<> ok, std::string bundle, std::string asset,
                                         bool isDownLoading) {
        AssetRetryDialog::Instance().OnOpenRetryDialog(ok, bundle, asset, isDownLoading);
    };
}

AssetBundleManager::VersionDataList AssetBundleDownLoadController::GetVersionDataList() {
    AssetBundleManager::VersionDataList list;
    for (const auto& row : AssetBundleVersionDatabase::GetAll())
        list.push_back({row.PartitionNumber, row.AssetBundleName, row.AssetBundleHash,
                        row.ResidentCacheNumber, row.PatchNumber, row.Language});
    return list;
}

engine::Routine AssetBundleDownLoadController::CheckDownload() {
    auto assets = AssetBundleManager::Instance();
    IsIndividualDownLoading = true;
    assets->SetAssetBundleVersionDataList(GetVersionDataList());
    constexpr bool isCheck = true;
    co_await assets->StartDownloadAssetBundleFlow(COMMON_LANGUAGE_NAME, isCheck);
    co_await assets->CheckDownload(COMMON_LANGUAGE_NAME);
}

// Deletes all downloaded assets, and saves that they must be downloaded again.
void AssetBundleDownLoadController::CacheAllClear() {
    // Saved before anything is deleted: if the game is closed halfway, the save data already says
    // that a download is due. DownloadSceneController sets the value back to "false" after a
    // successful download.
    SaveDataUtility::Set(SaveDataUtility::IsFirstDownload, "true");
    SaveDataUtility::SaveUserData();

    auto assets = AssetBundleManager::Instance();
    assets->DownloadPartitionProgress = 0;
    assets->ClearAllAssetBundles();
    for (const char* set :
         {COMMON_DOWNLOADSTATEFILE_NAME, START_DOWNLOADSTATEFILE_NAME, LANGUAGE_DOWNLOADSTATEFILE_NAME})
        assets->CacheClear(set);
}

void AssetBundleDownLoadController::StartCommonDownLoad() {
    // A second run would overwrite allSetsRoutine and share its flags with the first.
    if (!isDownLoading) StartSets({{COMMON_DOWNLOADSTATEFILE_NAME, 0, 1}});
}
void AssetBundleDownLoadController::StartLanguageDownLoad() {
    StartSets({{LANGUAGE_DOWNLOADSTATEFILE_NAME, 0, 1}});
}
void AssetBundleDownLoadController::StartTutorialDownload() {
    StartSets({{START_DOWNLOADSTATEFILE_NAME, 0, 0.5f}, {LANGUAGE_DOWNLOADSTATEFILE_NAME, 0.5f, 1}});
}
void AssetBundleDownLoadController::StartAllDownload() {
    // Each range starts where the previous one ends. The common assets count for half of the
    // total.
    StartSets({{START_DOWNLOADSTATEFILE_NAME, 0, 0.25f},
               {LANGUAGE_DOWNLOADSTATEFILE_NAME, 0.25f, 0.5f},
               {COMMON_DOWNLOADSTATEFILE_NAME, 0.5f, 1}});
}

void AssetBundleDownLoadController::StartSets(std::vector<AssetSet> sets) {
    // Clears the result of the previous run, because DownloadSceneController reads it as soon as
    // this run ends.
    DownloadField = false;
    allSetsRoutine = StartRoutine(DownLoadSets(std::move(sets)));
}

// Takes the sets by value, because the routine continues after its caller has returned, when a
// reference would be dangling.
engine::Routine AssetBundleDownLoadController::DownLoadSets(std::vector<AssetSet> sets) {
    isDownLoading = true;
    for (const AssetSet& set : sets) {
        // Sets IsIndividualDownLoading before it returns, so the wait below can't mistake the end
        // of the previous set for the end of this one.
        StartIndividualDownLoad(set.fileTypeName, set.prevParsent, set.lastParsent);
        co_await engine::Until([this] { return !IsIndividualDownLoading; });
    }
    isDownLoading = false;
}

void AssetBundleDownLoadController::StartIndividualDownLoad(const std::string& fileTypeName,
                                                            float prevParsent, float lastParsent) {
    IsIndividualDownLoading = true;
    AssetBundleManager::Instance()->SetAssetBundleVersionDataList(GetVersionDataList());
    setRoutine = StartRoutine(CoDownloadAssetBundles(fileTypeName, prevParsent, lastParsent));
}

// Downloads a set of assets. If the download fails, asks the player whether to retry.
engine::Routine AssetBundleDownLoadController::CoDownloadAssetBundles(std::string fileTypeName,
                                                                      float prevParsent, float lastParsent) {
    auto assets = AssetBundleManager::Instance();
    constexpr bool isCheck = false, isDownloading = true;
    for (;;) {
        // Must be reset before each attempt. If it were still true from a failed one,
        // ShowProgressUntilDone would return at once.
        assets->ProcessIsDone = false;
        transferRoutine = StartRoutine(assets->StartDownloadAssetBundleFlow(fileTypeName, isCheck));
        co_await ShowProgressUntilDone();
        if (assets->ProcessIsSuccess) break;

        Debug::LogError("## Error occured => ", assets->ErrorMessage);
        // Ask the player whether to retry, even if the disk is full: they may free some space. Without the
        // dialog, the progress bar would stop without an explanation.
        const bool isRetrying =
            co_await assets->CallOpenRetryDialogCallback("", "(StartDownloadAssetBundleFlow)", isDownloading);
        if (!isRetrying) {
            // The dialog was destroyed before the player answered. (If the player declines to retry, GiveUp
            // stops this routine, so this point isn't reached.)
            GameManager::Instance()->StartRoutine(GameManager::Instance()->BackToTitleScene());
            // Sets DownloadField, so DownloadSceneController doesn't treat the end of the run as a
            // success.
            GiveUp();
            co_return;
        }
    }

    // GaugeValue stops at 0.999, so the bar reaches 1 only here. DownLoadView compares with
    // exactly 1 to hide itself.
    Progress = 1;
    if (DownLoad) DownLoad->UpdateGauge(Progress);
    // Lets DownLoadSets continue with the next set.
    IsIndividualDownLoading = false;
    // Maps the set's progress to the total. For the language set in StartAllDownload, this is 0.25
    // + 1 * (0.5 - 0.25) = 0.5.
    Debug::Log("progress", prevParsent + Progress * (lastParsent - prevParsent));
}

float AssetBundleDownLoadController::GaugeValue(int partCount, int completeParts, float partProgress) {
    // Avoids a division by zero. ShowProgressUntilDone hides the bar while the value is 0.
    if (partCount < 1) return 0;
    // With 1 of 4 parts complete and the next one half done, the result is (1 + 0.5) / 4 = 0.375.
    // A negative `partProgress` counts as 0, which gives 0.25.
    return std::min((completeParts + std::max(partProgress, 0.f)) / partCount, 0.999f);
}

// Updates the progress bar until the download has succeeded or failed. The bar is hidden until
// the first data arrives, and when the download is complete.
engine::Routine AssetBundleDownLoadController::ShowProgressUntilDone() {
    auto assets = AssetBundleManager::Instance();
    // Checking the routine too ends the loop if the transfer stops without setting ProcessIsDone.
    // The caller then decides by ProcessIsSuccess.
    while (!assets->ProcessIsDone && transferRoutine.IsRunning()) {
        const int partCount = assets->DownloadPartitionCount;
        const int completeParts = assets->DownloadPartitionProgress;
        Progress = GaugeValue(partCount, completeParts, assets->CurrentProgress);
        if (DownLoad) {
            const bool isVisible = Progress != 0 && completeParts != partCount;
            DownLoad->Object()->SetActive(isVisible);
            DownLoad->UpdateGauge(Progress);
        }
        co_await engine::NextFrame();
    }
}

// Stops the download after the player has declined to retry it.
void AssetBundleDownLoadController::GiveUp() {
    DownloadField = true;
    // The outer routine must be stopped as well. Otherwise DownLoadSets would see
    // IsIndividualDownLoading become false below, and start the next set.
    for (auto* routine : {&allSetsRoutine, &setRoutine, &transferRoutine}) routine->Stop();
    // The stopped routines no longer reach the lines that reset these flags. If isDownLoading
    // stayed true, DownloadSceneController would keep waiting.
    isDownLoading = false;
    IsIndividualDownLoading = false;
}

REGISTER_COMPONENT(AssetBundleDownLoadController)

}  // namespace game
