#pragma once
#include <memory>

#include "engine/core/Action.h"
#include "game/core/Singleton.h"
#include "game/settings/account/SocialNetwork.h"

namespace game {

namespace FBData {
struct FBMyUser;
}

// Logs the player in to the social network and loads the player's profile. Always shows the player the
// result.
class FacebookManager : public Singleton<FacebookManager> {
public:
    enum class EndLoginStatus { None, Success, Canceled, Error, AlreadyLogined };

    static bool IsInit();
    static bool IsLogin();

    // Asks for confirmation and logs the player in. Returns when the player has closed the dialog with the
    // result. `ProcessEndAction` is called if the profile is available or the player has declined.
    engine::Routine FaceBookLoginProcess(engine::Action<> ProcessEndAction);
    void Init();
    void Login();
    void Logout();
    engine::Routine APISetupMyUserInfo();  // reloads the profile
    std::shared_ptr<const FBData::FBMyUser> GetMyFacebookUser() const;

    // Returns true if the player's profile is available. Logging in isn't sufficient for that.
    bool HasUser() const { return FacebookMyUser != nullptr; }

    bool IsEndInitProcess = false, IsEndLoginProcess = false, IsEndGetUserInfomation = false;
    EndLoginStatus EndLoginType = EndLoginStatus::None;
    std::shared_ptr<const FBData::FBMyUser> FacebookMyUser;  // null until the profile is loaded

    void OnFirstFrame() override;

private:
    void CallbackInit();
    void CallbackLogin(SocialNetwork::LoginResult result);
    void CallbackGetMyUserInfo(SocialNetwork::QueryResult result);

    BOOST_DESCRIBE_CLASS(FacebookManager, (Singleton<FacebookManager>), (), (), ())
};

}  // namespace game
