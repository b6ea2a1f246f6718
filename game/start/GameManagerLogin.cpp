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

// Requests the device token for push notifications. Returns an empty string if there is no push service, or
// if the service doesn't reply in time.
engine::Task<std::string> GetPushToken() {
    auto push = Velmo::Push::AWSPushNotification::instance();
    if (!push) co_return "";
    // A shared_ptr, because the push service may still reply after the timeout.
    auto token = std::make_shared<std::optional<std::string>>();
    push->RegisterDevice([token](const std::string& received) {
        if (!*token) *token = received;
    });
    const double end = engine::Time::Now() + pushTokenTimeout;
    while (!*token && engine::Time::Now() < end) co_await engine::NextFrame();
    co_return token->value_or("");
}

// Sends the login request. The loading indicator disappears with the reply, because it would block the
// dialogs that can follow.
engine::Task<std::shared_ptr<MessageUserLogin>> SendLogin(FacebookUser facebookMyUser) {
    LoadingScope loading;
    const std::string pushToken = co_await GetPushToken();
    auto login = MessageUserLogin::New({.uuid = SaveDataUtility::GetUUID(),
                                        .facebook_account = AccountOf(facebookMyUser),
                                        .device_token = pushToken,
                                        .language_id = TextManager::Instance().NowLangauage});
    co_await login->Send();
    co_return login;
}

// Replaces the stored data of the club that this device was last used with.
void SwitchClub(GameManager& game, const UserData& newClub) {
    game.ClearLoginBonuses();
    game.UnseenResults.clear();
    game.mySelectedDifficult = 0;  // the new club may not have unlocked the other difficulties yet
    // Only offer the first gacha draw to clubs at level 1. All others have already made it.
    SaveDataUtility::Set(SaveDataUtility::KeyFirstScout,
                         newClub.level > 1 ? 0 : SaveDataUtility::LoginFirstScoutFlag);
    SaveDataUtility::Set(SaveDataUtility::KeyUserID, std::string(newClub.id_game));
}

void StoreLoginReply(GameManager& game, const MessageUserLogin::MessageReceiveData& reply) {
    const std::string savedClubID = SaveDataUtility::GetString(SaveDataUtility::KeyUserID);
    if (reply.user && reply.user->id_game != savedClubID) SwitchClub(game, *reply.user);

    auto bonuses = reply.login_bonuses;
    std::erase_if(bonuses, [](const auto& bonus) { return !bonus->login_bonus; });
    game.SetLoginBonusDataList(std::move(bonuses));
    game.SessionID = reply.session_id;
    game.LoginIntervalDays = reply.interval_days;
    game.RegionID = reply.region_id;
    game.IsLogin = true;
    game.IsExclusionNoticeDue = true;

    UserDataManager::Instance()->UserData = reply.user;
    SaveDataUtility::Set(SaveDataUtility::KeyBannedType, reply.ban_type);
    SaveDataUtility::SaveUserData();
}

engine::Routine ShowBanNotice(int level) {
    using Area = ButtonDialog::ButtonAreaType;
    constexpr Area contact = Area::Area1, terms = Area::Area2, close = Area::Area3;
    constexpr auto buttonType = ButtonCaller::ButtonType::Label_Normal_M;
    const std::string key = Format("NETWORK_ERROR_USER_BANNED_LV{0}_", level);
    auto dialog = CommonDialog::Generate(Dialog::SizeType::CommonMidium);
    dialog->SetTitle(TextOf(key + "CAPTION"));
    dialog->SetText(TextOf(key + "MESSAGE0") + TextOf(key + "MESSAGE1"));

    dialog->SetButtons(false);
    dialog->SetButtonWithTextID(close, buttonType, UISoundType::Cancel, "COMMON_BUTTON_CLOSE");
    dialog->SetButtonWithTextID(terms, buttonType, UISoundType::Tap, "COMMON_BUTTON_CONTRACT");
    dialog->SetButtonWithTextID(contact, buttonType, UISoundType::OK, "TITLE_BUTTON_CONTACT");
    co_await dialog->Show();

    if (dialog->Result == contact) engine::TheDevice().browser->Open(TextOf("URL_CONTACT"));
    if (dialog->Result == terms)
        co_await ContractDialog::GenerateForContract(TextOf("DIALOG_CONTRACT_MESSAGE"))->Show();
}

// Informs the player that the social account is linked to another player, and returns to the title screen.
engine::Routine ShowForeignAccountNotice() {
    const auto returnToTitle = [](ButtonDialog&) {
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Title, nullptr,
                                                  {.fadeOn = true, .updateHeader = false});
    };
    auto dialog =
        CommonDialog::SystemGenerateOK(TextOf("DATA_MIGRATION_FAILED_ALREADY_EXIST"), returnToTitle);
    co_await dialog->Show();
}

void UpdateHeader() {
    auto header = CommonHeaderController::Instance();
    header->LoaclCashNum = UserDataManager::Instance()->GetCashNum();
    header->LoaclCoinNum = UserDataManager::Instance()->GetCoinNum();
    header->UpdateHeaderDate();
    header->UpdateFontSetting();
}

// Fetches the player's items, vitality, cash and coins from the server, and updates the header. Returns false
// if a request fails.
engine::Task<bool> RefreshItemsAndPoints() {
    auto player = UserDataManager::Instance();
    if (!co_await player->GetItemlistData()) co_return false;
    if (!co_await player->GetUserPointData(false)) co_return false;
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

// Saves whether the player still has to make their first gacha draw.
void SaveFirstDrawState(bool isDue) {
    SaveDataUtility::Set(SaveDataUtility::KeyFirstScout, isDue ? SaveDataUtility::LoginFirstScoutFlag : 0);
    SaveDataUtility::SaveUserData();
}

void ShowNameError(const char* textKey) {
    auto dialog = CommonDialog::GenerateOK(TextOf(textKey));
    dialog->ShowTitle(TextOf("ERROR"));
    dialog->RequestBegin();
}

std::string RandomClubName() {
    std::random_device random;
    std::uniform_int_distribution<int> number(0, 99);
    std::string name = "test";
    for (int i = 0; i < 3; ++i) name += std::to_string(number(random));
    return name;
}

}  // namespace

// Logs the player in, and fetches their items and points.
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
        const bool isUnlinked =
            SaveDataUtility::GetInt(SaveDataUtility::KeyMigrationState) == accountUnlinked;
        if (isUnlinked) {
            facebook->Logout();
        } else {
            co_await facebook->APISetupMyUserInfo();
            if (facebook->HasProfile()) co_return true;
        }
    }

    if (!co_await ShowLoginDialog()) co_return false;
    // If the profile of the social account hasn't loaded, its ID is unknown and can't be sent with the login.
    if (!facebook->HasProfile()) facebook->Logout();
    co_return true;
}

// Lets the player choose how to log in. Returns false if the player cancels.
engine::Task<bool> GameManager::ShowLoginDialog() {
    IsEndSelectedLogin = false;
    auto isCancelled = std::make_shared<bool>(false);
    const engine::Action<> onClosed(this, [this] { IsEndSelectedLogin = true; });
    const engine::Action<> onCancelled(this, [this, isCancelled] {
        IsEndSelectedLogin = true;
        *isCancelled = true;
    });

    // The dialog calls one of these callbacks before it closes.
    auto dialog = HowToLoginDialog::Generate();
    dialog->SetCloseCallback(onClosed);
    dialog->SetCancelCallback(onCancelled);
    co_await dialog->Show();
    co_return !*isCancelled;
}

// Logs the player in, and stores the data in the server's reply.
engine::Task<LoginOutcome> GameManager::StartLoginAPI(FacebookUser facebookMyUser) {
    if (IsBusyLoginAPI) co_return LoginOutcome::Failed;
    FlagScope busy(Instance(), &GameManager::IsBusyLoginAPI);
    const auto login = co_await SendLogin(facebookMyUser);
    if (!login->IsSuccess) co_return LoginOutcome::Failed;
    if (login->IsNotFoundUser) co_return LoginOutcome::NotFound;
    if (login->IsAlreadyExist) {
        if (FacebookManager::IsLogin()) FacebookManager::Instance()->Logout();
        co_await ShowForeignAccountNotice();
        co_return LoginOutcome::Failed;
    }

    const auto reply = login->ReceiveData();
    const int banLevel = reply ? reply->ban_type : static_cast<int>(login->IsBannedType);
    const bool isLockedOut = banLevel >= static_cast<int>(BanType::Pause);
    if (reply && !reply->user && !isLockedOut) {
        FatalError::Report(GameErrorCode::LoginMessageFailed, "the login reply contains no player");
        co_return LoginOutcome::Failed;
    }
    if (reply) StoreLoginReply(*this, *reply);

    // Don't show the ban notice during an account transfer, because another club is about to replace the
    // banned one.
    if (banLevel != 0 && !UserDataManager::Instance()->IsUserDataChangeProcess)
        co_await ShowBanNotice(banLevel);
    co_return isLockedOut ? LoginOutcome::Failed : LoginOutcome::Done;
}

engine::Routine GameManager::LoginInitialize(FacebookUser facebookMyUser) {
    const LoginOutcome login = co_await StartLoginAPI(facebookMyUser);
    if (login == LoginOutcome::Done && co_await GetUserDataAPI()) co_await RefreshItemsAndPoints();
}

// Fetches the player's club and stores it in UserDataManager.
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

// Registers a club with the name, emblem and kit that the player has selected in the tutorial. Returns false
// if the request fails or the name isn't allowed.
engine::Task<bool> GameManager::RegisterUserDataAPIIfneeded(FacebookUser facebookMyUser) {
    if (IsBusyRegisterUserAPI) co_return false;
    FlagScope busy(Instance(), &GameManager::IsBusyRegisterUserAPI);
    if (!co_await SaveIdentifier()) co_return false;

    auto tutorial = TutorialManager::Instance();
    const std::string name = tutorial->InputName.empty() ? RandomClubName() : tutorial->InputName;
    auto message = MessageUserRegisterUser::New({.uuid = SaveDataUtility::GetUUID(),
                                                 .name = name,
                                                 .device_country = "JPN",
                                                 .facebook_account = AccountOf(facebookMyUser),
                                                 .emblem_id = tutorial->SelectEmblemItemID,
                                                 .uniform_id = tutorial->SelectUniformItemID});
    // Save that the new player hasn't made the first gacha draw yet. Do this before registering the club,
    // because the registration may succeed even if the reply is lost.
    SaveFirstDrawState(true);
    co_await message->Send();
    if (!message->IsSuccess) co_return false;

    bool isNameTaken = message->IsRegisteredSameName;
    if (isNameTaken && message->IsRetry) {
        // The club with this name may belong to this player: an earlier registration may have succeeded even
        // though its reply was lost. Log in to find out.
        const LoginOutcome login = co_await StartLoginAPI(facebookMyUser);
        isNameTaken = login != LoginOutcome::Done;
    }
    if (isNameTaken || message->IsNGWordIsUsedByClubNameChange) {
        SaveFirstDrawState(false);
        ShowNameError(isNameTaken ? "ERROR_USER_ALREADY_EXIST_USER_NAME"
                                  : "ERROR_NG_WORD_IS_USED_BY_CLUB_NAME_CHANGE");
        co_return false;
    }

    // The club has been created, either by this request or by an earlier one whose reply was lost.
    SaveDataUtility::Set(SaveDataUtility::KeyRegisterd, 1);
    SaveDataUtility::SaveUserData();
    co_return true;
}

}  // namespace game
