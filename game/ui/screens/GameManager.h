#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "game/core/DateTime.h"
#include "game/core/Singleton.h"

namespace game {

struct LoginBonusData;
enum class LoginOutcome;
struct ResultReward;
struct RewardMasterData;
namespace FBData {
struct FBMyUser;
}

// The root manager. Initializes the game, creates the other managers, and stores data of the session: host
// names, login results, and versions of the master tables. Most of its functions are implemented in
// game/start/.
class GameManager : public Singleton<GameManager> {
public:
    using LoginBonuses = std::vector<std::shared_ptr<LoginBonusData>>;

    // Initializes the game before the first screen starts. Later calls only run the callback.
    engine::Routine Initialize(engine::Action<> callback);

    // Initializes the settings and strings again after the developer menu has deleted the local files.
    engine::Routine DebugInitialize();

    // Deletes the local account data and returns to the title. Keeps the server selected in the developer
    // menu.
    engine::Routine ClearUser();
    engine::Task<bool> GetRewardApi();  // fetches the rewards of the challenge matches

    bool IsSession() const { return SessionID.has_value(); }

    // Fetches the host names of the game's servers. If the client is outdated, the reply contains no host
    // names, and the player is asked to update.
    engine::Task<bool> GetServerInfoAPI();

    // Check for newer master tables and download them. Return true if the tables are now up to date. Pass
    // true for isTitleScene if no tables are in memory yet, to load those cached on the device first.
    engine::Task<bool> StartGetMasterData(bool isTitleScene);
    engine::Task<bool> DownloadAllMasterData(bool isTitleScene);

    // Logs in after a tap on the title screen, and fetches the player's items, vitality, cash and coins. If
    // IsLoginRequest is true, first lets the player choose how to log in.
    engine::Task<LoginOutcome> FlowProcessFromTapToStart(bool IsLoginRequest);
    engine::Task<LoginOutcome> StartLoginAPI(std::shared_ptr<const FBData::FBMyUser> facebookMyUser);
    // Logs in and fetches all of the player's data.
    engine::Routine LoginInitialize(std::shared_ptr<const FBData::FBMyUser> facebookMyUser);
    engine::Task<bool> GetUserDataAPI();  // fetches the player's club; must be called after the login

    // Registers a new account for this device. Called by the tutorial.
    engine::Task<bool> NewUserCreate();
    engine::Task<bool> RegisterUserDataAPIIfneeded(std::shared_ptr<const FBData::FBMyUser> facebookMyUser);

    // Run the callback after a delay, or when a routine has finished.
    engine::Routine WaitTime(float seconds, engine::Action<> callback);
    engine::Routine RoutineCallback(engine::RoutineHandle task, engine::Action<> callback);
    void CommonObjectEnabled(bool enabled);  // shows or hides the shared header and background
    engine::Routine BackToTitleScene();
    static std::string ToPattern(const DateTime& date) { return date.ToString("yyyy/MM/dd HH:mm:ss"); }

    bool IsInitialized = false;

    // The following fields are set by GetServerInfoAPI.
    std::string HostName, AssetBundleHostName, AppStoreUrl, ReleaseVersion, WebviewHostName;

    // The following fields are set at login.
    std::optional<std::string> SessionID;
    int LoginIntervalDays = 0;
    int RegionID = 0;
    bool IsLogin = false;             // true from the login until the home screen displays its news
    bool IsEndSelectedLogin = false;  // true once the player has chosen how to log in
    bool LoginBounsIsGet = false;     // true once the home screen has displayed the login bonus
    // True from the login until the game knows that the club takes part in the championship. Home mentions an
    // exclusion until then.
    bool IsExclusionNoticeDue = false;
    std::shared_ptr<const FBData::FBMyUser> FacebookMyUser;

    // The login bonuses received when the player first logs in after starting the game. Logging in again with
    // the same club doesn't replace them.
    const std::optional<LoginBonuses>& LoginBonusDataList() const { return CurrentLoginBonusDataList; }
    void SetLoginBonusDataList(LoginBonuses list) {
        if (!CurrentLoginBonusDataList) CurrentLoginBonusDataList = std::move(list);
    }
    void ClearLoginBonuses() { CurrentLoginBonusDataList.reset(); }

    // Championship results whose dialogs haven't all been closed yet. The server sends them only once.
    std::vector<std::shared_ptr<ResultReward>> UnseenResults;

    std::vector<std::string> MarqueeTextList;  // messages that scroll through the footer

    // Minimum number of outdated master tables that triggers a download of all tables.
    static constexpr int MAXDIFFERENCE = 2;
    std::vector<std::uint8_t> MasterBinaryData;  // the latest download: one table or an archive of all tables
    bool IsGetMasterDataEnd = false;             // true once StartGetMasterData has finished
    // True if the server has reported that the master tables are outdated.
    bool IsDifferenceMasterHash = false;
    std::map<std::string, int> MasterVersion;  // versions of the master tables, by table name

    // Each flag is true while its request is running, to prevent a second one at the same time.
    bool IsBusyGetServerInfoAPI = false, IsBusyRegisterUserAPI = false, IsBusyLoginAPI = false,
         IsBusyGetUserAPI = false, IsBusyGetMasterDataAPI = false;

    // The difficulty and the stage that the player last selected in challenge mode.
    int mySelectedDifficult = 0;
    int mySelectedStageID = 0;
    std::vector<std::shared_ptr<RewardMasterData>> RewardMasterDatas;  // rewards of all challenge matches

    // True while the download screen is being replaced by the next screen. The header is hidden during this
    // time.
    bool IsDownload = false;

private:
    void CreateManagers();
    void RestoreMasterVersions();
    engine::Task<bool> ChooseLogin();
    engine::Task<bool> ShowLoginDialog();

    std::optional<LoginBonuses> CurrentLoginBonusDataList;

    BOOST_DESCRIBE_CLASS(GameManager, (Singleton<GameManager>), (), (), ())
};

}  // namespace game
