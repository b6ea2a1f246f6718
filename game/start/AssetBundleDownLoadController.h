#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "game/assets/AssetBundleManager.h"

namespace game {

class DownLoadView;

// Through it the title checks what is to be downloaded, and the download screen downloads it and shows how
// far it is. Each of these screens has its own.
class AssetBundleDownLoadController : public engine::Component {
public:
    static constexpr const char *START_DOWNLOADSTATEFILE_NAME = "Start",
                                *LANGUAGE_DOWNLOADSTATEFILE_NAME = "Language",
                                *COMMON_DOWNLOADSTATEFILE_NAME = "Common", *START_LANGUAGE_NAME = "start",
                                *COMMON_LANGUAGE_NAME = "common";

    void Initialize();                // once the server's information names the asset host
    engine::Routine CheckDownload();  // then AssetBundleManager::IsDownloadNeeded tells the way
    void CacheAllClear();             // the next start counts as the first one

    void StartCommonDownLoad();  // does nothing while one runs
    void StartTutorialDownload();
    void StartAllDownload();
    void StartLanguageDownLoad();
    void StartIndividualDownLoad(const std::string& fileTypeName, float prevParsent, float lastParsent);
    bool IsDownLoading() const { return isDownLoading; }

    static AssetBundleManager::VersionDataList GetVersionDataList();

    float Progress = 0;  // of the set that runs, 0 to 1
    bool IsIndividualDownLoading = false;
    bool DownloadField = false;  // the player gave up the last download
    engine::Ptr<DownLoadView> DownLoad;

    // The gauge, which keeps below its end until the download has succeeded.
    static float GaugeValue(int count, int progress, float inner);

private:
    struct Set {
        std::string fileTypeName;
        float from, to;  // its share of the whole
    };
    void Start(std::vector<Set> sets);
    engine::Routine DownLoadSets(std::vector<Set> sets);
    engine::Routine CoDownloadAssetBundles(std::string fileTypeName, float prevParsent, float lastParsent);
    engine::Routine ShowProgress();
    void GiveUp();

    bool isDownLoading = false;
    engine::RoutineHandle sets, set, flow;  // each runs the next

    BOOST_DESCRIBE_CLASS(AssetBundleDownLoadController, (engine::Component), (DownLoad), (), ())
};

}  // namespace game
