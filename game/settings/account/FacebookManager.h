#pragma once
#include <memory>

#include "engine/core/Action.h"
#include "game/core/Singleton.h"
#include "game/settings/account/SocialNetwork.h"

namespace game {

namespace FBData {
struct FBMyUser;
}

// Logs the player in to the social network and loads their profile. Displays the result of each login, and
// any error.
class FacebookManager : public Singleton<FacebookManager> {
public:
    enum class EndLoginStatus { None, Success, Canceled, Error, AlreadyLogined };

    static bool IsInit();
    static bool IsLogin();

    // Asks the player to log in to the social network if necessary, then loads their profile. Calls
    // `ProcessEndAction` afterwards, or if the player declines to log in, but not if the login fails.
    engine::Routine FaceBookLoginProcess(engine::Action<> ProcessEndAction);
    void Init();
    void Login();
    void Logout();
    // Loads the logged-in player's profile. If this fails, the profile that was loaded before remains.
    engine::Routine APISetupMyUserInfo();
    std::shared_ptr<const FBData::FBMyUser> GetMyFacebookUser() const;

    // Returns true if the player's profile has been loaded. Loading it can fail even after a successful
    // login.
    bool HasProfile() const { return FacebookMyUser != nullptr; }

    // True if the initialization, the login or the loading of the profile has ended, whether it succeeded or
    // failed.
    bool IsEndInitProcess = false, IsEndLoginProcess = false, IsEndGetUserInfomation = false;
    EndLoginStatus EndLoginType = EndLoginStatus::None;      // result of the last login
    std::shared_ptr<const FBData::FBMyUser> FacebookMyUser;  // the player's profile; null until it is loaded

    void OnFirstFrame() override;

private:
    void CallbackInit();
    void CallbackLogin(SocialNetwork::LoginResult result);
    void CallbackGetMyUserInfo(SocialNetwork::QueryResult result);
    void ReportMissingProfile();

    BOOST_DESCRIBE_CLASS(FacebookManager, (Singleton<FacebookManager>), (), (), ())
};

}  // namespace game
