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
struct RewardMasterData;
namespace FBData {
struct FBMyUser;
}

// The root of the running game: starts it once, owns the other managers and holds what is known of the
// session: hosts, the login's results, versions of the master tables. How it starts stands in game/start/.
class GameManager : public Singleton<GameManager> {
public:
    using LoginBonuses = std::vector<std::shared_ptr<LoginBonusData>>;

    // Runs once, before the first screen starts; later it only calls back.
    engine::Routine Initialize(engine::Action<> callback);

    // Starts the settings and texts over, after the developer menu has deleted what the device kept.
    engine::Routine DebugInitialize();

    // Deletes the player of this device and goes back to the title; the developer's choice of a server stays.
    engine::Routine ClearUser();
    engine::Answer<bool> GetRewardApi();  // fetches RewardMasterDatas

    bool IsSession() const { return SessionID.has_value(); }

    // Asks where the game's servers are. A client that is too old gets no answer but a prompt to update.
    engine::Answer<bool> GetServerInfoAPI();

    // Looks whether the game server has newer master tables, and fetches them. At the title, unless the
    // player came back to it, the tables are also read from the device.
    engine::Answer<bool> StartGetMasterData(bool isTitleScene);  // whether they are up to date
    engine::Answer<bool> DownloadAllMasterData(bool isTitleScene);

    // What follows a tap on the title: the choice of a login (unless IsLoginRequest is false), the login,
    // then the player's items and points.
    engine::Answer<LoginOutcome> FlowProcessFromTapToStart(bool IsLoginRequest);
    engine::Answer<LoginOutcome> StartLoginAPI(std::shared_ptr<const FBData::FBMyUser> facebookMyUser);
    engine::Routine LoginInitialize(
        std::shared_ptr<const FBData::FBMyUser> facebookMyUser);  // login and all data
    engine::Answer<bool> GetUserDataAPI();

    // Registers a new player on this device, as the first tutorial has asked for it.
    engine::Answer<bool> NewUserCreate();
    engine::Answer<bool> RegisterUserDataAPIIfneeded(std::shared_ptr<const FBData::FBMyUser> facebookMyUser);

    engine::Routine WaitTime(float seconds, engine::Action<> callback);
    engine::Routine RoutineCallback(engine::RoutineHandle task, engine::Action<> callback);
    void CommonObjectEnabled(bool enabled);  // the shared header and background
    engine::Routine BackToTitleScene();
    static std::string ToPattern(const DateTime& date) { return date.ToString("yyyy/MM/dd HH:mm:ss"); }

    bool IsInitialized = false;

    // From the server's information.
    std::string HostName, AssetBundleHostName, AppStoreUrl, ReleaseVersion, WebviewHostName;
    bool IsGetMasterDataEnd = false;
    std::vector<std::string> MarqueeTextList;  // what the footer told last

    // From the login.
    std::optional<std::string> SessionID;
    int LoginIntervalDays = 0;
    int RegionID = 0;
    bool IsLogin = false;  // until the home screen has shown its notices
    bool IsEndSelectedLogin = false;
    bool LoginBounsIsGet = false;
    std::shared_ptr<const FBData::FBMyUser> FacebookMyUser;

    // The bonuses of the process's first login stay, as long as it is the same club.
    const std::optional<LoginBonuses>& LoginBonusDataList() const { return CurrentLoginBonusDataList; }
    void SetLoginBonusDataList(LoginBonuses list) {
        if (!CurrentLoginBonusDataList) CurrentLoginBonusDataList = std::move(list);
    }
    void ForgetLoginBonuses() {
        CurrentLoginBonusDataList.reset();
        LoginBounsIsGet = false;
    }

    // Master tables.
    static constexpr int MAXDIFFERENCE = 2;  // from so many changed tables on, all are fetched at once
    std::vector<std::uint8_t> MasterBinaryData;
    bool IsDifferenceMasterHash = false;       // the server calls ours outdated
    std::map<std::string, int> MasterVersion;  // by table

    // A flow that finds its flag set ends at once.
    bool IsBusyGetServerInfoAPI = false, IsBusyRegisterUserAPI = false, IsBusyLoginAPI = false,
         IsBusyGetUserAPI = false, IsBusyGetMasterDataAPI = false;

    // The challenge mode's choice and rewards.
    int mySelectedDifficult = 0;
    int mySelectedStageID = 0;
    std::vector<std::shared_ptr<RewardMasterData>> RewardMasterDatas;

    bool IsDownload = false;  // the download screen hands over to the next one

private:
    void CreateManagers();
    void RestoreMasterVersions();
    engine::Answer<bool> ChooseLogin();

    std::optional<LoginBonuses> CurrentLoginBonusDataList;

    BOOST_DESCRIBE_CLASS(GameManager, (Singleton<GameManager>), (), (), ())
};

}  // namespace game
