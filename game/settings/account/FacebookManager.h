#pragma once
#include <memory>

#include "engine/core/Action.h"
#include "game/core/Singleton.h"
#include "game/settings/account/SocialNetwork.h"

namespace game {

namespace FBData {
struct FBMyUser;
}

// Links the player to a social account: asks, logs in, reads who it is. It tells every outcome to the player.
class FacebookManager : public Singleton<FacebookManager> {
public:
    enum class EndLoginStatus { None, Success, Canceled, Error, AlreadyLogined };

    static bool IsInit();
    static bool IsLogin();

    // Ends when the player has seen the outcome; the action runs once there is a user, or when he declined.
    engine::Routine FaceBookLoginProcess(engine::Action<> ProcessEndAction);
    void Init();
    void Login();
    void Logout();
    engine::Routine APISetupMyUserInfo();  // reads the user anew
    std::shared_ptr<const FBData::FBMyUser> GetMyFacebookUser() const;

    // Whether it is known who the player is there: a login alone doesn't tell.
    bool HasUser() const { return FacebookMyUser != nullptr; }

    bool IsEndInitProcess = false, IsEndLoginProcess = false, IsEndGetUserInfomation = false;
    EndLoginStatus EndLoginType = EndLoginStatus::None;
    std::shared_ptr<const FBData::FBMyUser> FacebookMyUser;  // as read last

    void OnFirstFrame() override;

private:
    void CallbackInit();
    void CallbackLogin(SocialNetwork::LoginResult result);
    void CallbackGetMyUserInfo(SocialNetwork::QueryResult result);

    BOOST_DESCRIBE_CLASS(FacebookManager, (Singleton<FacebookManager>), (), (), ())
};

}  // namespace game
