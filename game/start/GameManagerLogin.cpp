// The part of GameManager that logs the player in and registers new players.
#include <random>

#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "game/core/FlagScope.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/net/AccountMessages.h"
#include "game/net/FBData.h"
#include "game/net/club/UserDataManager.h"
#include "game/settings/account/ContractDialog.h"
#include "game/settings/account/FacebookManager.h"
#include "game/settings/account/HowToLoginDialog.h"
#include "game/settings/notifications/AWSPushNotification.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/FatalError.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using FacebookUser = std::shared_ptr<const FBData::FBMyUser>;
using BanType = MessageUserLogin::BanType;

// Value of the setting "migrationState" if the player has unlinked the social account from this device.
constexpr int accountUnlinked = 1;

constexpr float pushTokenTimeout = 5;  // in seconds; the login then continues without a push token

std::string AccountOf(const FacebookUser& user) { return user ? user->id : ""; }

struct PushReply {
    bool hasArrived = false;
    std::string token;
};

// Requests the device token for push notifications. The token stays empty if there is no push service, or if
// the service doesn't reply in time.
engine::Routine GetPushToken(std::shared_ptr<PushReply> reply) {
    auto push = Velmo::Push::AWSPushNotification::instance();
    if (!push) co_return;
    push->RegisterDevice([reply](const std::string& token) {
        if (!reply->hasArrived) *reply = {true, token};
    });
    double end = engine::Time::Now() + pushTokenTimeout;
    while (!reply->hasArrived && engine::Time::Now() < end) co_await engine::NextFrame();
    reply->hasArrived = true;  // makes the callback ignore a push token that arrives after the timeout
}

void ApplyLogin(GameManager& game, const MessageUserLogin::MessageReceiveData& reply) {
    if (reply.user && reply.user->id_game != SaveDataUtility::GetString(SaveDataUtility::KeyUserID)) {
        // This device was last used with another club, so discard that club's login bonuses.
        game.ClearLoginBonuses();
        // Only offer the first gacha draw to clubs at level 1. All others have already made it.
        SaveDataUtility::Set(SaveDataUtility::KeyFirstScout,
                             reply.user->level > 1 ? 0 : SaveDataUtility::LoginFirstScoutFlag);
        SaveDataUtility::Set(SaveDataUtility::KeyUserID, std::string(reply.user->id_game));
    }
    game.SessionID = reply.session_id;
    auto bonuses = reply.login_bonuses;
    std::erase_if(bonuses, [](const auto& bonus) { return !bonus->login_bonus; });
    game.SetLoginBonusDataList(std::move(bonuses));
    game.LoginIntervalDays = reply.interval_days;
    game.RegionID = reply.region_id;
    game.IsLogin = true;
    UserDataManager::Instance()->UserData = reply.user;
    SaveDataUtility::Set(SaveDataUtility::KeyBannedType, reply.ban_type);
    SaveDataUtility::SaveUserData();
}

engine::Routine ShowBanNotice(int level) {
    using Area = ButtonDialog::ButtonAreaType;
    constexpr auto normal = ButtonCaller::ButtonType::Label_Normal_M;
    const std::string key = Format("NETWORK_ERROR_USER_BANNED_LV{0}_", level);
    auto dialog = CommonDialog::Generate(Dialog::SizeType::CommonMidium);
    dialog->SetTitle(TextOf(key + "CAPTION"));
    dialog->SetText(TextOf(key + "MESSAGE0") + TextOf(key + "MESSAGE1"));
    dialog->SetButtons(false);
    dialog->SetButtonWithTextID(Area::Area3, normal, UISoundType::Cancel, "COMMON_BUTTON_CLOSE");
    dialog->SetButtonWithTextID(Area::Area2, normal, UISoundType::Tap, "COMMON_BUTTON_CONTRACT");
    dialog->SetButtonWithTextID(Area::Area1, normal, UISoundType::OK, "TITLE_BUTTON_CONTACT");
    co_await dialog->Show();
    if (dialog->Result == Area::Area1) engine::TheDevice().browser->Open(TextOf("URL_CONTACT"));
    if (dialog->Result == Area::Area2)
        co_await ContractDialog::GenerateForContract(TextOf("DIALOG_CONTRACT_MESSAGE"))->Show();
}

// Informs the player that the social account is linked to another player, and returns to the title screen.
engine::Routine ShowForeignAccountNotice() {
    auto dialog =
        CommonDialog::SystemGenerateOK(TextOf("DATA_MIGRATION_FAILED_ALREADY_EXIST"), [](ButtonDialog&) {
            GameSceneManager::Instance()->ChangeScene(GameSceneName::Title, nullptr, true, false, false);
        });
    co_await dialog->Show();
}

void UpdateHeader() {
    auto header = CommonHeaderController::Instance();
    header->LoaclCashNum = UserDataManager::Instance()->GetCashNum();
    header->LoaclCoinNum = UserDataManager::Instance()->GetCoinNum();
    header->UpdateHeaderDate();
    header->UpdateFontSetting();
}

engine::Task<bool> RefreshItemsAndPoints() {
    auto player = UserDataManager::Instance();
    if (!co_await player->GetItemlistData() || !co_await player->GetUserPointData(false)) co_return false;
    UpdateHeader();
    co_return true;
}

// Saves the identifier of this device, which the server uses to recognize it. Without it, the player can't
// access their club when the game is started again. Returns false if it can't be saved.
engine::Task<bool> SaveIdentifier() {
    bool isSaved = SaveDataUtility::EnsureUUIDIsSaved();
    if (!isSaved) co_await CommonDialog::ShowMessage(TextOf("ERROR_STORAGE_FULL"));
    co_return isSaved;
}

void SaveFirstDrawState(bool isDue) {
    SaveDataUtility::Set(SaveDataUtility::KeyFirstScout, isDue ? SaveDataUtility::LoginFirstScoutFlag : 0);
    SaveDataUtility::SaveUserData();
}

std::string RandomClubName() {
    std::random_device random;
    std::uniform_int_distribution<int> number(0, 99);
    std::string name = "test";
    for (int i = 0; i < 3; ++i) name += std::to_string(number(random));
    return name;
}

}  // namespace

engine::Task<LoginOutcome> GameManager::FlowProcessFromTapToStart(bool IsLoginRequest) {
    if (!co_await SaveIdentifier()) co_return LoginOutcome::Failed;
    if (IsLoginRequest && !co_await ChooseLogin()) co_return LoginOutcome::Failed;
    FacebookMyUser = FacebookManager::Instance()->GetMyFacebookUser();
    const LoginOutcome login = co_await StartLoginAPI(FacebookMyUser);
    if (login == LoginOutcome::Done && !co_await RefreshItemsAndPoints()) co_return LoginOutcome::Failed;
    co_return login;
}

// Logs in with the social account if the player is still logged in to the social network and hasn't unlinked
// the account. Otherwise, asks the player how to log in. Returns false if the player cancels.
engine::Task<bool> GameManager::ChooseLogin() {
    auto facebook = FacebookManager::Instance();
    if (FacebookManager::IsLogin()) {
        if (SaveDataUtility::GetInt(SaveDataUtility::KeyMigrationState) != accountUnlinked) {
            co_await facebook->APISetupMyUserInfo();
            if (facebook->HasUser()) co_return true;
        } else {
            facebook->Logout();
        }
    }
    IsEndSelectedLogin = false;
    auto isCancelled = std::make_shared<bool>(false);
    auto dialog = HowToLoginDialog::Generate();
    dialog->SetCloseCallback({this, [this] { IsEndSelectedLogin = true; }});
    dialog->SetCancelCallback({this, [this, isCancelled] {
                                   IsEndSelectedLogin = true;
                                   *isCancelled = true;
                               }});
    co_await dialog->Show();
    co_await engine::Until([this] { return IsEndSelectedLogin; });
    if (*isCancelled) co_return false;
    // If the profile of the social account hasn't loaded, its ID is unknown and can't be sent with the login.
    if (!facebook->HasUser()) facebook->Logout();
    co_return true;
}

engine::Task<LoginOutcome> GameManager::StartLoginAPI(FacebookUser facebookMyUser) {
    if (IsBusyLoginAPI) co_return LoginOutcome::Failed;
    FlagScope busy(Instance(), &GameManager::IsBusyLoginAPI);
    LoadingScope loading;
    auto push = std::make_shared<PushReply>();
    co_await GetPushToken(push);
    auto login = MessageUserLogin::New({.uuid = SaveDataUtility::GetUUID(),
                                        .facebook_account = AccountOf(facebookMyUser),
                                        .device_token = push->token,
                                        .language_id = TextManager::Instance().NowLangauage});
    co_await login->Send();
    loading.Release();  // the loading indicator would block the following dialogs

    if (!login->IsSuccess) co_return LoginOutcome::Failed;
    if (login->IsNotFoundUser) co_return LoginOutcome::NotFound;
    if (login->IsAlreadyExist) {
        if (FacebookManager::IsLogin()) FacebookManager::Instance()->Logout();
        co_await ShowForeignAccountNotice();
        co_return LoginOutcome::Failed;
    }
    int banLevel = static_cast<int>(login->IsBannedType);
    if (auto reply = login->ReceiveData()) {
        banLevel = reply->ban_type;
        if (!reply->user && banLevel < static_cast<int>(BanType::Pause)) {
            FatalError::Report(GameErrorCode::LoginMessageFailed, "the login reply contains no player");
            co_return LoginOutcome::Failed;
        }
        ApplyLogin(*this, *reply);
    }
    // Don't show the ban notice during an account transfer, because another club is about to replace the
    // banned one.
    if (banLevel != 0 && !UserDataManager::Instance()->IsUserDataChangeProcess)
        co_await ShowBanNotice(banLevel);
    co_return banLevel < static_cast<int>(BanType::Pause) ? LoginOutcome::Done : LoginOutcome::Failed;
}

engine::Routine GameManager::LoginInitialize(FacebookUser facebookMyUser) {
    if (co_await StartLoginAPI(facebookMyUser) == LoginOutcome::Done && co_await GetUserDataAPI())
        co_await RefreshItemsAndPoints();
}

engine::Task<bool> GameManager::GetUserDataAPI() {
    auto player = UserDataManager::Instance();
    if (!player->UserData) {
        Debug::LogWarning("Can't fetch the player before the login.");
        co_return false;
    }
    if (IsBusyGetUserAPI) co_return false;
    FlagScope busy(Instance(), &GameManager::IsBusyGetUserAPI);
    auto message = MessageUserGetUser::New({.user_id = player->UserData->id});
    co_await message->Send();
    if (message->IsUserIdEmpty) Debug::LogError("The server doesn't know the player.");
    if (!message->IsSuccess || message->IsUserIdEmpty) co_return false;
    player->UpdataUserData(message->ReceiveData()->user);
    co_return true;
}

// Registers a new player's club under the identifier of this device, so the server can find the club even if
// the reply to this request is lost.
engine::Task<bool> GameManager::NewUserCreate() { return RegisterUserDataAPIIfneeded(FacebookMyUser); }

engine::Task<bool> GameManager::RegisterUserDataAPIIfneeded(FacebookUser facebookMyUser) {
    if (IsBusyRegisterUserAPI) co_return false;
    FlagScope busy(Instance(), &GameManager::IsBusyRegisterUserAPI);
    if (!co_await SaveIdentifier()) co_return false;
    auto tutorial = TutorialManager::Instance();
    auto message = MessageUserRegisterUser::New(
        {.uuid = SaveDataUtility::GetUUID(),
         .name = tutorial->InputName.empty() ? RandomClubName() : tutorial->InputName,
         .device_country = "JPN",
         .facebook_account = AccountOf(facebookMyUser),
         .emblem_id = tutorial->SelectEmblemItemID,
         .uniform_id = tutorial->SelectUniformItemID});
    // Save that the new player hasn't made the first gacha draw yet. Do this before registering the club,
    // because the registration may succeed even if the reply is lost.
    SaveFirstDrawState(true);
    co_await message->Send();
    if (!message->IsSuccess) co_return false;

    // If the club name is taken, it may belong to this player: an earlier registration may have succeeded
    // even though its reply was lost. Log in to find out.
    const bool isOwnName = message->IsRegisteredSameName && message->IsRetry &&
                           co_await StartLoginAPI(facebookMyUser) == LoginOutcome::Done;
    if (message->IsNGWordIsUsedByClubNameChange || (message->IsRegisteredSameName && !isOwnName)) {
        SaveFirstDrawState(false);
        auto dialog = CommonDialog::Generate(Dialog::SizeType::CommonSmall);
        dialog->SetupButtonOK();
        dialog->SetTitle(TextOf("ERROR"));
        dialog->SetText(TextOf(message->IsRegisteredSameName ? "ERROR_USER_ALREADY_EXIST_USER_NAME"
                                                             : "ERROR_NG_WORD_IS_USED_BY_CLUB_NAME_CHANGE"));
        dialog->RequestBegin();
        co_return false;
    }
    // The club has been created, either by this request or by an earlier one whose reply was lost.
    SaveDataUtility::Set(SaveDataUtility::KeyRegisterd, 1);
    SaveDataUtility::SaveUserData();
    co_return true;
}

}  // namespace game
