#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "game/assets/AssetBundleManager.h"

namespace game {

class DownLoadView;

// Controls the download of assets. The title screen and the download screen each have an instance: the title
// screen only checks whether anything needs to be downloaded, and the download screen runs the download and
// displays its progress.
class AssetBundleDownLoadController : public engine::Component {
public:
    static constexpr const char *START_DOWNLOADSTATEFILE_NAME = "Start",
                                *LANGUAGE_DOWNLOADSTATEFILE_NAME = "Language",
                                *COMMON_DOWNLOADSTATEFILE_NAME = "Common", *START_LANGUAGE_NAME = "start",
                                *COMMON_LANGUAGE_NAME = "common";

    // Call this after GameManager has received the address of the asset host.
    void Initialize();
    // Checks whether there are assets to download. AssetBundleManager::IsDownloadNeeded returns the result.
    engine::Routine CheckDownload();
    void CacheAllClear();  // deletes all downloaded assets

    void StartCommonDownLoad();  // does nothing if a download is already running
    void StartTutorialDownload();
    void StartAllDownload();
    void StartLanguageDownLoad();
    // Downloads one of the sets "Start", "Language" and "Common". `prevParsent` and `lastParsent` are the
    // total progress before and after this set, from 0 to 1. They are only used in the log.
    void StartIndividualDownLoad(const std::string& fileTypeName, float prevParsent, float lastParsent);
    bool IsDownLoading() const { return isDownLoading; }

    static AssetBundleManager::VersionDataList GetVersionDataList();

    float Progress = 0;                    // progress of the latest set, from 0 to 1
    bool IsIndividualDownLoading = false;  // true while a set is being downloaded
    bool DownloadField = false;            // true if the last download failed and wasn't retried
    engine::Ptr<DownLoadView> DownLoad;    // the progress bar; null on the title screen

    // Returns the value of the progress bar, from 0 to 1. `partProgress` is the progress of the current part,
    // from 0 to 1. The result is always below 1, because the last part may still fail.
    static float GaugeValue(int partCount, int completeParts, float partProgress);

private:
    // A set of assets that are downloaded together. The fields are the parameters of StartIndividualDownLoad.
    struct AssetSet {
        std::string fileTypeName;
        float prevParsent, lastParsent;
    };
    void StartSets(std::vector<AssetSet> sets);
    engine::Routine DownLoadSets(std::vector<AssetSet> sets);
    engine::Routine CoDownloadAssetBundles(std::string fileTypeName, float prevParsent, float lastParsent);
    engine::Routine ShowProgressUntilDone();
    void GiveUp();

    bool isDownLoading = false;
    // Nested download routines, each of which waits for the next.
    engine::RoutineHandle allSetsRoutine, setRoutine, transferRoutine;

    BOOST_DESCRIBE_CLASS(AssetBundleDownLoadController, (engine::Component), (DownLoad), (), ())
};

}  // namespace game
