#include "game/settings/account/FacebookManager.h"

#include <boost/json.hpp>

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/net/FBData.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {
namespace {

constexpr int accountLinked = 2;  // value of KeyMigrationState if the club is linked to a social account

void ShowMessage(const char* key, engine::Action<ButtonDialog&> ended) {
    CommonDialog::GenerateOK(TextManager::Instance().GetString(key), std::move(ended))->RequestBegin();
}

std::string TextOf(const boost::json::object& user, const char* key) {
    const auto* value = user.if_contains(key);
    return value && value->is_string() ? std::string(value->as_string()) : "";
}

}  // namespace

bool FacebookManager::IsInit() { return TheSocialNetwork().IsInitialized(); }
bool FacebookManager::IsLogin() { return TheSocialNetwork().IsLoggedIn(); }

void FacebookManager::OnFirstFrame() {
    if (!IsInit()) Init();
}

void FacebookManager::Init() {
    IsEndInitProcess = false;
    TheSocialNetwork().Initialize({this, &FacebookManager::CallbackInit});
}

void FacebookManager::CallbackInit() { IsEndInitProcess = true; }

engine::Routine FacebookManager::FaceBookLoginProcess(engine::Action<> ProcessEndAction) {
    EndLoginType = EndLoginStatus::None;
    if (!IsInit()) {
        Init();
        co_await engine::Until([this] { return IsEndInitProcess; });
    }
    if (IsLogin()) {
        co_await APISetupMyUserInfo();
        EndLoginType = EndLoginStatus::AlreadyLogined;
        if (HasUser()) ProcessEndAction();
        co_return;
    }
    FacebookMyUser = nullptr;
    auto question =
        CommonDialog::GenerateSelection(TextManager::Instance().GetString("FACEBOOK_LOGIN_QUESTION"));
    co_await question->Show();
    if (question->Result != ButtonDialog::ButtonAreaType::OK) {
        ProcessEndAction();
        co_return;
    }
    Login();
    co_await engine::Until([this] { return IsEndLoginProcess; });
    if (EndLoginType != EndLoginStatus::Success) co_return;
    co_await APISetupMyUserInfo();
    if (HasUser()) ProcessEndAction();
}

void FacebookManager::Login() {
    IsEndLoginProcess = false;
    if (IsLogin()) {
        ShowMessage("FACEBOOK_ALLREADY_LOGIN", nullptr);
        IsEndLoginProcess = true;
        return;
    }
    TheSocialNetwork().LogIn({"public_profile", "email", "user_friends"},
                             {this, &FacebookManager::CallbackLogin});
}

void FacebookManager::CallbackLogin(SocialNetwork::LoginResult result) {
    const char* text = "FACEBOOK_LOGIN_SUCCESS";
    if (result.isCancelled) {
        text = "FACEBOOK_LOGIN_CANCEL";
        EndLoginType = EndLoginStatus::Canceled;
    } else if (!result.error.empty()) {
        text = "FACEBOOK_LOGIN_ERROR";
        EndLoginType = EndLoginStatus::Error;
    } else {
        EndLoginType = EndLoginStatus::Success;
        SaveDataUtility::Set(SaveDataUtility::KeyMigrationState, accountLinked);
        SaveDataUtility::SaveUserData();
    }
    ShowMessage(text, {this, [this](ButtonDialog&) { IsEndLoginProcess = true; }});
}

void FacebookManager::Logout() {
    TheSocialNetwork().LogOut();
    FacebookMyUser = nullptr;
    EndLoginType = EndLoginStatus::None;
}

engine::Routine FacebookManager::APISetupMyUserInfo() {
    IsEndGetUserInfomation = false;
    FacebookMyUser = nullptr;
    if (!IsLogin()) {
        ShowMessage("FACEBOOK_NOT_YET_LOGIN",
                    {this, [this](ButtonDialog&) { IsEndGetUserInfomation = true; }});
        co_return;
    }
    TheSocialNetwork().Query("/me", {this, &FacebookManager::CallbackGetMyUserInfo});
    co_await engine::Until([this] { return IsEndGetUserInfomation; });
}

void FacebookManager::CallbackGetMyUserInfo(SocialNetwork::QueryResult result) {
    boost::system::error_code error;
    auto user = boost::json::parse(result.json, error);
    std::string id = user.is_object() ? TextOf(user.as_object(), "id") : "";
    if (!result.error.empty() || error || id.empty()) {
        ShowMessage("FACEBOOK_NOT_YET_LOGIN",
                    {this, [this](ButtonDialog&) { IsEndGetUserInfomation = true; }});
        return;
    }
    FacebookMyUser =
        std::make_shared<FBData::FBMyUser>(FBData::FBMyUser{TextOf(user.as_object(), "name"), id});
    IsEndGetUserInfomation = true;
}

std::shared_ptr<const FBData::FBMyUser> FacebookManager::GetMyFacebookUser() const {
    if (!FacebookMyUser && IsLogin()) Debug::LogWarning("The user data of the social account is missing.");
    return FacebookMyUser;
}

REGISTER_COMPONENT(FacebookManager)

}  // namespace game
