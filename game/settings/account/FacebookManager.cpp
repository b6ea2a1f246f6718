/*
 * Turns the callbacks of the social network into routines that can be awaited. An operation clears
 * its end flag and sends a request, the callback stores the outcome and sets the flag, and the
 * waiting routine then continues. FaceBookLoginProcess chains these steps: initialization, a
 * question to the player, login and loading the profile. Where a callback reports to the player,
 * the flag is set only when the message is closed, so the next step doesn't start behind it.
 */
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

void ShowMessage(const char* textKey, engine::Action<ButtonDialog&> onEnded) {
    CommonDialog::GenerateOK(TextManager::Instance().GetString(textKey), std::move(onEnded))->RequestBegin();
}

// A missing field and a field of another type both give an empty string. For example, {"id": 42}
// gives "" because the number isn't a string, and ParseProfile then rejects the profile.
std::string ProfileField(const boost::json::object& profile, const char* key) {
    const boost::json::value* field = profile.if_contains(key);
    return field && field->is_string() ? std::string(field->as_string()) : "";
}

// Returns null if the text isn't valid JSON or doesn't contain an ID.
std::shared_ptr<const FBData::FBMyUser> ParseProfile(const std::string& json) {
    // With an error code, parse reports malformed text through `error` instead of throwing an
    // exception.
    boost::system::error_code error;
    const boost::json::value profile = boost::json::parse(json, error);
    if (error || !profile.is_object()) return nullptr;

    const std::string id = ProfileField(profile.as_object(), "id");
    if (id.empty()) return nullptr;
    // Unlike the ID, the name may be missing; it is then empty.
    const std::string name = ProfileField(profile.as_object(), "name");
    return std::make_shared<FBData::FBMyUser>(FBData::FBMyUser{.name = name, .id = id});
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
    if (!IsInit()) {
        Init();
        co_await engine::Until([this] { return IsEndInitProcess; });
    }

    // An existing login needs no question, but the profile is loaded again. The status becomes
    // AlreadyLogined even if that loading fails, so HasProfile is what tells whether a profile is
    // available.
    if (IsLogin()) {
        co_await APISetupMyUserInfo();
        EndLoginType = EndLoginStatus::AlreadyLogined;
        ProcessEndAction();
        co_return;
    }

    // Drops the old profile first. Otherwise HasProfile would still return true after the player
    // declines or the login fails.
    FacebookMyUser = nullptr;
    const bool wantsToLogIn = co_await CommonDialog::Ask(TextOf("FACEBOOK_LOGIN_QUESTION"));
    if (!wantsToLogIn) {
        ProcessEndAction();
        co_return;
    }

    Login();
    // Ends only when the player has closed the message from CallbackLogin, not as soon as the
    // network replies.
    co_await engine::Until([this] { return IsEndLoginProcess; });
    if (EndLoginType != EndLoginStatus::Success) co_return;

    co_await APISetupMyUserInfo();
    ProcessEndAction();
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
    const char* textKey = nullptr;
    // Cancellation is checked before the error text, so a result with both counts as cancelled.
    if (result.isCancelled) {
        EndLoginType = EndLoginStatus::Canceled;
        textKey = "FACEBOOK_LOGIN_CANCEL";
    } else if (!result.error.empty()) {
        EndLoginType = EndLoginStatus::Error;
        textKey = "FACEBOOK_LOGIN_ERROR";
    } else {
        EndLoginType = EndLoginStatus::Success;
        textKey = "FACEBOOK_LOGIN_SUCCESS";
        // Only a successful login marks the club as linked; after a cancelled or failed one, the
        // stored value stays as it was.
        SaveDataUtility::Set(SaveDataUtility::KeyMigrationState, accountLinked);
        SaveDataUtility::SaveUserData();
    }
    ShowMessage(textKey, {this, [this](ButtonDialog&) { IsEndLoginProcess = true; }});
}

void FacebookManager::Logout() {
    TheSocialNetwork().LogOut();
    FacebookMyUser = nullptr;
}

engine::Routine FacebookManager::APISetupMyUserInfo() {
    // Must be cleared before the query is sent. If the callback ran first and the flag were
    // cleared afterwards, the wait below would never end.
    IsEndGetUserInfomation = false;
    if (!IsLogin()) {
        ReportMissingProfile();
        co_return;
    }
    TheSocialNetwork().Query("/me", {this, &FacebookManager::CallbackGetMyUserInfo});
    co_await engine::Until([this] { return IsEndGetUserInfomation; });
}

void FacebookManager::CallbackGetMyUserInfo(SocialNetwork::QueryResult result) {
    // A failed query and an unusable reply are treated alike: both lead to the message, and
    // FacebookMyUser is replaced only by a complete profile.
    const auto profile = result.error.empty() ? ParseProfile(result.json) : nullptr;
    if (!profile) {
        ReportMissingProfile();
        return;
    }
    FacebookMyUser = profile;
    IsEndGetUserInfomation = true;
}

// Informs the player that the profile can't be loaded. Loading ends when the player closes the message.
void FacebookManager::ReportMissingProfile() {
    ShowMessage("FACEBOOK_NOT_YET_LOGIN", {this, [this](ButtonDialog&) { IsEndGetUserInfomation = true; }});
}

std::shared_ptr<const FBData::FBMyUser> FacebookManager::GetMyFacebookUser() const {
    if (!FacebookMyUser && IsLogin()) Debug::LogWarning("The user data of the social account is missing.");
    return FacebookMyUser;
}

REGISTER_COMPONENT(FacebookManager)

}  // namespace game
