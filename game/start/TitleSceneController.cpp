#include "game/start/TitleSceneController.h"

#include "engine/core/Register.h"
#include "engine/storage/Preferences.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ProfileMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/settings/account/FacebookManager.h"
#include "game/settings/account/HowToLoginDialog.h"
#include "game/settings/pages/NewsDialog.h"
#include "game/settings/pages/SupportDesk.h"
#include "game/shop/PurchaserManager.h"
#include "game/start/AssetBundleDownLoadController.h"
#include "game/tutorial/TutorialManager.h"
#include "game/tutorial/TutorialSceneController.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/LoadingTips.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {
namespace {

bool IsRegistered() { return SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == 1; }

// Deletes the player's data from the device, so a new club can be created. Also discards an unfinished
// account transfer.
void ForgetPlayer() {
    SaveDataUtility::ResetAccountSettings();
    SaveDataUtility::Set(SaveDataUtility::KeyTransferDigest, "");
    SaveDataUtility::SaveUserData();
    TutorialManager::Instance()->Initialize();
}

// Informs the player that the club has been moved to another device, then restarts the title screen. Deletes
// the saved login data, because the next login would otherwise lead back to this dialog.
void ShowMigrationNotice(bool hasNoClub) {
    FacebookManager::Instance()->Logout();
    const auto restartTitle = [hasNoClub](ButtonDialog&) {
        if (hasNoClub) ForgetPlayer();
        GameSceneManager::Instance()->ChangeScene(
            GameSceneName::Title, nullptr, {.fadeOn = true, .updateHeader = false, .forcedChange = true});
    };
    CommonDialog::SystemGenerateOK(TextOf("DATA_NOT_FOUND_BECAUSE_AFTER_MIGRATION"), restartTitle)
        ->RequestBegin();
}

// Saves that this device belongs to a player who has registered and finished the tutorial.
void SaveRegistration() {
    SaveDataUtility::Set(SaveDataUtility::KeyTutorialFinish, SaveDataUtility::FirstTutorialFinishFlag);
    SaveDataUtility::Set(SaveDataUtility::KeyRegisterd, 1);
    SaveDataUtility::SaveUserData();
}

// Returns the mute setting that belongs to a volume setting.
SoundManager::MuteKey MuteKeyOf(SoundManager::VolumeKey key) {
    using enum SoundManager::VolumeKey;
    using enum SoundManager::MuteKey;
    switch (key) {
        case BgmVolume:
            return BgmMuteFlag;
        case SeVolume:
            return SeMuteFlag;
        case InGameBgmVolume:
            break;
    }
    return InGameBgmMuteFlag;
}

// Stores whether the player has made their first gacha draw.
void StoreFirstDraw(bool isDone) {
    using Save = SaveDataUtility;
    Save::Set(Save::KeyFirstScout, isDone ? 0 : Save::LoginFirstScoutFlag);
    if (!isDone) return;

    Save::Set(Save::KeyFirstScoutFinish, 1);
    // The client should have reported the end of the tutorial after the first gacha draw. If it hasn't,
    // because the server's reply was lost, this flag makes FinishTutorial report it now.
    if (Save::GetInt(Save::KeyTutorialFinish) == 0)
        Save::Set(Save::KeyTutorialFinish, Save::FirstTutorialFinishErrorFlag);
}

}  // namespace

void TitleSceneController::OnCreated() {
    SceneBase::OnCreated();
    IsTitleStart = true;
}

// Startup: the title screen is visible immediately. The prompt to tap the screen appears when everything is
// loaded.

engine::Routine TitleSceneController::OnStart() {
    ShowLabels();
    constexpr bool backgroundVisible = false, footerVisible = false;
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(backgroundVisible, BackgroundImage,
                                                                          footerVisible);
    co_await SceneBase::OnStart();

    auto game = GameManager::Instance();
    if (!co_await game->GetServerInfoAPI()) {
        Debug::Log("マスターデータゲット失敗");
        co_return;  // closing the error dialog restarts the title screen
    }

    const GameSceneName previous = GameSceneManager::Instance()->PrevSceneName();
    if (previous != GameSceneName::Non && previous != GameSceneName::Title) IsTitleStart = false;
    if (!co_await game->StartGetMasterData(IsTitleStart)) {
        Debug::Log("isFiled");
        // Don't create the side menu without its labels, because it is created only once.
        co_return;
    }

    LoadTexts();
    co_await LoadSounds();
    CommonHeaderController::Instance()->CreateSideMenuButtons();
    TitleLogoAnimation->Play("TitleLogo");
    TapToStartAnimation->SetActive(true);
    IsBusy = false;
}

void TitleSceneController::ShowLabels() {
    const bool isNew = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == -1;
    const std::string id = SaveDataUtility::GetString(SaveDataUtility::KeyUserID);
    // Before the first login, the saved user ID is "-1". Display a dash instead.
    UserID->SetText("User ID: " + (isNew || id == "-1" ? " - " : id));
    AppliVersion->SetText(std::string("Version: ") + BuildDefine::RevisionNumber);
}

void TitleSceneController::LoadTexts() {
    NewsButton->SetActive(ConfigDatabase::GetConfigKeyInt("DISABLE_NEWS_DIALOG_FEATURE") != 1);
    TextManager::Instance().GetLanguage();  // returns nothing: reads the language from the settings
    TextManager::Instance().LoadMasterText();
    myButtonSet->SetActive(true);
    ReadLoadingTips();
}

engine::Routine TitleSceneController::LoadSounds() {
    using Key = SoundManager::VolumeKey;
    auto sounds = SoundManager::Instance();
    // Set the volumes first. Otherwise, the music would start at full volume, even if it is muted.
    sounds->SetBgmVolume(GetBgmVolume(Key::BgmVolume));
    sounds->SoundVolume = GetBgmVolume(Key::SeVolume);
    sounds->InGameBgmVolume = GetBgmVolume(Key::InGameBgmVolume);

    const engine::Action<> playMusic(sounds, [sounds] { sounds->PlayBgm(SoundResourceID::OXU_bgm_01); });
    sounds->LoadSoungGroup(SoundGroupID::Title, playMusic);
    SoundLoadHelper::HeaderSoundLoad();
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
}

// Reads the volume of any sound group from the settings, not only that of the music.
float TitleSceneController::GetBgmVolume(SoundManager::VolumeKey key) {
    const std::string muteKey = EnumName(MuteKeyOf(key));
    const bool isMuted =
        engine::Preferences::GetInt(muteKey, SoundManager::DefaultMuteFlag) == SoundManager::Mute;
    if (isMuted) return 0;
    return engine::Preferences::GetFloat(EnumName(key), SoundManager::DefaultVolume);
}

// Login: starts when the player taps the screen, and ends by opening the next screen. If a request fails, an
// error dialog restarts the title screen.

void TitleSceneController::OnStartButton() {
    if (IsBusy || ButtonCaller::IsRepeatedGuradBusy) return;
    IsBusy = true;
    StartRoutine(EnterGame());
}

engine::Routine TitleSceneController::EnterGame() {
    AssetBundleDownload->Initialize();
    if (!co_await LogIn()) co_return;

    if (ConfigDatabase::GetConfigKeyInt("TITLE_RESTORE") == 1)
        co_await PurchaserManager::Instance()->RestoreIfneeded();
    co_await FinishTutorial();
    co_await AssetBundleDownload->CheckDownload();
    OpenNextScreen();
}

// Logs the player in. Returns false if the login fails, or if the player has no club. If the player stays on
// this screen, taps are accepted again.
engine::Task<bool> TitleSceneController::LogIn() {
    constexpr bool isLoginRequest = true;
    const LoginOutcome login = co_await GameManager::Instance()->FlowProcessFromTapToStart(isLoginRequest);
    if (login == LoginOutcome::Failed) {
        IsBusy = false;
        co_return false;
    }

    const bool hasNoClub = login == LoginOutcome::NotFound;
    const bool hasSocialAccount = GameManager::Instance()->FacebookMyUser != nullptr;
    if (hasNoClub && !IsRegistered()) {
        // Resets the account settings, because an older version may have saved only some of them.
        ForgetPlayer();
        // New players register in the tutorial after the download.
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Download);
        co_return false;
    }
    if (hasNoClub && !hasSocialAccount) {
        ShowMigrationNotice(hasNoClub);
        co_return false;
    }

    const bool isLoggedIn = co_await CompleteLogin(hasNoClub);
    if (!isLoggedIn) IsBusy = false;
    co_return isLoggedIn;
}

// Saves the player's registration. If it has been saved before, links the social account, if any. Then
// fetches, if necessary, whether the player has made their first gacha draw. Returns false if the login
// fails.
engine::Task<bool> TitleSceneController::CompleteLogin(bool hasNoClub) {
    if (!IsRegistered()) {
        SaveRegistration();
    } else if (GameManager::Instance()->FacebookMyUser) {
        const bool isLinked = co_await LinkSocialAccount(hasNoClub);
        if (!isLinked) co_return false;
    }

    const bool isFirstDrawUncertain =
        SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout) == SaveDataUtility::LoginFirstScoutFlag;
    if (HowToLoginDialog::IsGuest && !isFirstDrawUncertain) co_return true;
    co_return co_await ApiGetUserMissions();
}

// Links the social account to the player on this device, then logs in with that account. Returns false if the
// player isn't logged in.
engine::Task<bool> TitleSceneController::LinkSocialAccount(bool hasNoClub) {
    auto game = GameManager::Instance();
    const std::string& uuid = SaveDataUtility::GetUUID();
    if (uuid.empty()) co_await CommonDialog::SystemGenerateOK("uuidが取得できていません。")->Show();

    const LoginOutcome linking =
        co_await UserDataManager::Instance()->RegisterUserAPIWithFacebook(uuid, game->FacebookMyUser);
    LoginOutcome login = LoginOutcome::NotFound;
    if (linking == LoginOutcome::Done) {
        login = co_await game->StartLoginAPI(game->FacebookMyUser);
    } else if (linking == LoginOutcome::Failed) {  // continue without the social account
        FacebookManager::Instance()->Logout();
        game->FacebookMyUser = nullptr;
        co_await CommonDialog::ShowMessage(TextOf("FACEBOOK_LOGIN_ERROR"));
        // Use the outcome of the previous login, which was made without the social account.
        login = hasNoClub ? LoginOutcome::NotFound : LoginOutcome::Done;
    }

    if (login == LoginOutcome::NotFound) ShowMigrationNotice(hasNoClub);
    if (login != LoginOutcome::Done) co_return false;
    if (HowToLoginDialog::IsGuest) co_return true;
    co_return co_await ApiGetUserMissions();
}

// Asks the server whether the player has made their first gacha draw, and stores the answer in the settings.
engine::Task<bool> TitleSceneController::ApiGetUserMissions() {
    auto message = MessageGetUserMissions::New();
    message->IsRefusalExpected = true;
    co_await message->Send();
    if (message->IsRefused()) co_return true;
    auto reply = message->ReceiveData();
    if (!reply) {
        Debug::Log("ミッションAPI取得失敗");
        co_return false;
    }

    // Keep this flag until the result of the first draw has been displayed.
    if (SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout) == SaveDataUtility::SentFirstScoutFlag)
        co_return true;

    constexpr int firstDrawMissionID = 1;
    enum MissionState { InProgress, Achieved, RewardClaimed };
    for (const auto& mission : reply->user_mission)
        if (mission && mission->mission_id == firstDrawMissionID)
            StoreFirstDraw(mission->state == Achieved || mission->state == RewardClaimed);
    co_return true;
}

// Repeats the report that the first tutorial is finished if it failed before. If it fails again, an error
// dialog returns the player to the title screen.
engine::Routine TitleSceneController::FinishTutorial() {
    if (SaveDataUtility::GetInt(SaveDataUtility::KeyTutorialFinish) !=
        SaveDataUtility::FirstTutorialFinishErrorFlag)
        co_return;
    // Don't send it at every login, or a server that can't handle it would lock the player out.
    SaveDataUtility::Set(SaveDataUtility::KeyTutorialFinish, SaveDataUtility::FirstTutorialFinishFlag);
    SaveDataUtility::SaveUserData();
    co_await TutorialManager::Instance()->SetFinishInitTutorialApi();
}

void TitleSceneController::OpenNextScreen() {
    const bool isDownloadNeeded = AssetBundleManager::Instance()->IsDownloadNeeded();
    // An account transfer is only complete when all assets have been downloaded. If the download is
    // interrupted, the player can use the same transfer ID again.
    if (!isDownloadNeeded) SaveDataUtility::Set(SaveDataUtility::KeyTransferDigest, "");
    SaveDataUtility::SaveUserData();

    if (isDownloadNeeded)
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Download);
    else
        TutorialSceneController::OpenHomeOrFirstDraw();
}

// Button handlers

void TitleSceneController::OnNewsButton() { NewsDialog::Generate()->RequestBegin(); }

void TitleSceneController::OnContactButton() { OpenContactRequest(); }

// Offers to delete all downloaded assets.
void TitleSceneController::OnClearButton() {
    auto dialog = CommonDialog::Generate(Dialog::SizeType::CommonLarge);
    dialog->SetTitle(TextOf("CACHECLEAR_TITLE"));
    dialog->SetText(TextOf("CACHECLEAR_WARNING"));
    dialog->SetupButtonOK();
    dialog->SetButtonWithTextID(ButtonDialog::ButtonAreaType::Area2, ButtonCaller::ButtonType::Label_Normal_M,
                                UISoundType::OK, "COMMON_BUTTON_CANCEL");
    dialog->OnSelected = [this, dialog](ButtonDialog& pressed) {
        const bool isOK = pressed.Result == ButtonDialog::ButtonAreaType::OK;
        if (isOK) ConfirmClear(dialog);
        return !isOK;  // after OK, the dialog stays open until the player confirms
    };
    dialog->RequestBegin();
}

// Asks the player for confirmation, then deletes the downloaded assets and closes both dialogs together.
void TitleSceneController::ConfirmClear(engine::Ptr<CommonDialog> warning) {
    const auto onAnswered = [this, warning](ButtonDialog& answer) {
        if (answer.Result == ButtonDialog::ButtonAreaType::OK) {
            AssetBundleDownload->CacheAllClear();
            warning->RequestEnd();
        }
        return true;
    };
    auto question = CommonDialog::GenerateSelection(TextOf("CACHECLEAR_CONFIRMATION"), nullptr, onAnswered);
    question->DialogAnime = Dialog::DialogAnimeType::Anime2;
    question->RequestBegin();
}

REGISTER_COMPONENT(TitleSceneController)

}  // namespace game
