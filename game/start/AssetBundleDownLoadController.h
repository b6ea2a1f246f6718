#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "game/assets/AssetBundleManager.h"

namespace game {

class DownLoadView;

// Controls downloads. Used by two screens with an instance each: the title screen only checks whether there
// is anything to download; the download screen runs the download and displays its progress.
class AssetBundleDownLoadController : public engine::Component {
public:
    static constexpr const char *START_DOWNLOADSTATEFILE_NAME = "Start",
                                *LANGUAGE_DOWNLOADSTATEFILE_NAME = "Language",
                                *COMMON_DOWNLOADSTATEFILE_NAME = "Common", *START_LANGUAGE_NAME = "start",
                                *COMMON_LANGUAGE_NAME = "common";

    void Initialize();                // requires the asset host's address from the server info
    engine::Routine CheckDownload();  // call AssetBundleManager::IsDownloadNeeded for the result
    void CacheAllClear();             // deletes all downloaded data, as before the first start

    void StartCommonDownLoad();  // does nothing if a download is running
    void StartTutorialDownload();
    void StartAllDownload();
    void StartLanguageDownLoad();
    void StartIndividualDownLoad(const std::string& fileTypeName, float prevParsent, float lastParsent);
    bool IsDownLoading() const { return isDownLoading; }

    static AssetBundleManager::VersionDataList GetVersionDataList();

    float Progress = 0;  // progress of the current set, from 0 to 1
    bool IsIndividualDownLoading = false;
    bool DownloadField = false;  // the player has cancelled the last download
    engine::Ptr<DownLoadView> DownLoad;

    // Returns the value of the progress bar, which stays below 1 until the download has succeeded. `inner` is
    // the progress of the current transfer.
    static float GaugeValue(int count, int progress, float inner);

private:
    struct Set {
        std::string fileTypeName;
        float from, to;  // the set's range within the total progress
    };
    void Start(std::vector<Set> sets);
    engine::Routine DownLoadSets(std::vector<Set> sets);
    engine::Routine CoDownloadAssetBundles(std::string fileTypeName, float prevParsent, float lastParsent);
    engine::Routine ShowProgress();
    void GiveUp();

    bool isDownLoading = false;
    engine::RoutineHandle sets, set, flow;  // nested routines, outermost first

    BOOST_DESCRIBE_CLASS(AssetBundleDownLoadController, (engine::Component), (DownLoad), (), ())
};

}  // namespace game
