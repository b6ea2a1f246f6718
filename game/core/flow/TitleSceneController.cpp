/*
 * Runs the title screen from its appearance to the choice of the next scene. OnStart fetches the
 * server information and master data, loads texts and sounds, and then lets the player tap. The
 * tap starts Enter, which logs in, settles whether the player is new, known, linked to a social
 * account or moved to another device, and ends in GoOn. Requests report through Happened flags
 * that are passed along and tested after each wait. IsBusy keeps a second tap from starting Enter
 * again, and KeyRegisterd and KeyTutorialFinish carry the player's progress between starts.
 */
#include "game/core/flow/TitleSceneController.h"

#include "engine/core/Register.h"
#include "engine/storage/Preferences.h"
#include "game/assets/AssetBundleDownLoadController.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Happened.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/core/flow/GameManager.h"
#include "game/core/flow/GameSceneManager.h"
#include "game/core/flow/LoadingTips.h"
#include "game/extras/NewsDialog.h"
#include "game/extras/SupportDesk.h"
#include "game/extras/account/HowToLoginDialog.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ProfileMessages.h"
#include "game/net/UserDataManager.h"
#include "game/recruit/PlayGachDeliveryData.h"
#include "game/shop/PurchaserManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/CommonHeaderController.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {
namespace {

// Only 1 counts as registered. The value -1, which ShowLabels and Enter test for, marks a new
// player.
bool IsRegistered() { return SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == 1; }

void ChangeScene(GameSceneName next, DeliveryPtr delivery = nullptr) {
    GameSceneManager::Instance()->ChangeScene(next, std::move(delivery), false, true, false);
}

// The club has moved to another device. However the notice is closed, the title starts anew.
void TellMigration() {
    CommonDialog::SystemGenerateOK(TextOf("DATA_NOT_FOUND_BECAUSE_AFTER_MIGRATION"), [](ButtonDialog&) {
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Title, nullptr, true, false, true);
    })->RequestBegin();
}

}  // namespace

void TitleSceneController::OnCreated() {
    SceneBase::OnCreated();
    IsTitleStart = true;
}

// The start. The screen is seen at once; the prompt follows when all is there.

engine::Routine TitleSceneController::OnStart() {
    ShowLabels();
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(false, BackgroundImage, false);
    co_await SceneBase::OnStart();

    auto game = GameManager::Instance();
    Happened failed;
    co_await game->GetServerInfoAPI(failed);
    if (failed) {
        Debug::Log("マスターデータゲット失敗");
        co_return;  // the error's dialog starts the title anew
    }
    auto previous = GameSceneManager::Instance()->PrevSceneName();
    // IsTitleStart stays true if the previous scene is Non or the title itself. Coming from Home,
    // for example, it becomes false, and the download then skips LoadClientMasterData.
    if (previous != GameSceneName::Non && previous != GameSceneName::Title) IsTitleStart = false;
    co_await game->StartGetMasterData([] { Debug::Log("isFiled"); }, IsTitleStart);
    // Comes after the master data, because the configuration and the texts are read from it.
    LoadTexts();
    co_await LoadSounds();
    CommonHeaderController::Instance()->CreateSideMenuButtons();
    TitleLogoAnimation->Play("TitleLogo");
    TapToStartAnimation->SetActive(true);
    // From here on, OnStartButton accepts a tap. This comes last, when texts and sounds are loaded
    // and the prompt is visible.
    IsBusy = false;
}

void TitleSceneController::ShowLabels() {
    bool isNew = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == -1;
    UserID->SetText("User ID: " + (isNew ? " - " : SaveDataUtility::GetString(SaveDataUtility::KeyUserID)));
    AppliVersion->SetText(std::string("Version: ") + BuildDefine::RevisionNumber);
}

void TitleSceneController::LoadTexts() {
    // The button is hidden only if the setting is exactly 1.
    NewsButton->SetActive(ConfigDatabase::GetConfigKeyInt("DISABLE_NEWS_DIALOG_FEATURE") != 1);
    TextManager::Instance().GetLanguage();
    TextManager::Instance().LoadMasterText();
    myButtonSet->SetActive(true);
    ReadLoadingTips();
}

engine::Routine TitleSceneController::LoadSounds() {
    using enum SoundManager::VolumeKey;
    auto sounds = SoundManager::Instance();
    // The music starts from the callback, when its group has been loaded, not at this call.
    sounds->LoadSoungGroup(SoundGroupID::Title,
                           {sounds, [sounds] { sounds->PlayBgm(SoundResourceID::OXU_bgm_01); }});
    SoundLoadHelper::HeaderSoundLoad();
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    sounds->SetBgmVolume(GetBgmVolume(BgmVolume));
    sounds->SoundVolume = GetBgmVolume(SeVolume);
    sounds->InGameBgmVolume = GetBgmVolume(InGameBgmVolume);
}

float TitleSceneController::GetBgmVolume(SoundManager::VolumeKey key) {
    auto muteKey = static_cast<SoundManager::MuteKey>(key);  // both list the same kinds
    // The names of the enumerators are the keys of the preferences. Mute is stored apart from the
    // volume: with a stored volume of 0.8, a muted sound gives 0 here, and 0.8 again once mute is
    // off.
    if (engine::Preferences::GetInt(EnumName(muteKey), SoundManager::DefaultMuteFlag) == SoundManager::Mute)
        return 0;
    return engine::Preferences::GetFloat(EnumName(key), SoundManager::DefaultVolume);
}

// The tap. Whoever gets through finds the next screen; after a failed request its dialog starts the title
// anew.

void TitleSceneController::OnStartButton() {
    if (IsBusy || ButtonCaller::IsRepeatedGuradBusy) return;
    // Set before the routine starts, so that another tap during its requests is ignored.
    IsBusy = true;
    StartRoutine(Enter());
}

engine::Routine TitleSceneController::Enter() {
    AssetBundleDownload->Initialize();
    Happened failed, notFound;
    co_await GameManager::Instance()->FlowProcessFromTapToStart(true, failed, notFound);
    if (failed) {
        IsBusy = false;  // for another tap
        co_return;
    }
    // Both conditions are needed. If the server doesn't find a player who is registered on this
    // device, the cases below deal with it.
    if (notFound && SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == -1) {
        ChangeScene(GameSceneName::Download);  // the first tutorial registers the player
        co_return;
    }
    // If the key is still -1 here, the server did find the player, so this device only has to
    // catch up: it notes the registration and the finished tutorial, and saves them.
    if (!IsRegistered()) {
        SaveDataUtility::Set(SaveDataUtility::KeyTutorialFinish, SaveDataUtility::FirstTutorialFinishFlag);
        SaveDataUtility::Set(SaveDataUtility::KeyRegisterd, 1);
        SaveDataUtility::SaveUserData();
    } else if (GameManager::Instance()->FacebookMyUser) {
        // Tested before notFound on purpose: with a social account, LinkSocialAccount finds out by
        // its own login whether the player exists, and the earlier answer doesn't matter.
        co_await LinkSocialAccount(failed);
    } else if (notFound) {
        TellMigration();
        co_return;
    }
    if (!failed && !HowToLoginDialog::IsGuest) co_await ApiGetUserMissions(failed);
    if (failed) {
        IsBusy = false;  // not every failure starts the title anew: the account may have been paused just now
        co_return;
    }

    if (ConfigDatabase::GetConfigKeyInt("TITLE_RESTORE") == 1)
        co_await PurchaserManager::Instance()->RestoreIfneeded();
    co_await FinishTutorial(failed);
    if (failed) co_return;
    // GoOn asks whether a download is needed, so the check has to be finished before it.
    co_await AssetBundleDownload->CheckDownload();
    GoOn();
}

// Ties the social account to the player of this device, and logs in as its player.
engine::Routine TitleSceneController::LinkSocialAccount(Happened failed) {
    auto game = GameManager::Instance();
    const std::string& uuid = SaveDataUtility::GetUUID();
    if (uuid.empty()) co_await CommonDialog::SystemGenerateOK("uuidが取得できていません。")->Show();
    Happened notFound;
    co_await UserDataManager::Instance()->RegisterUserAPIWithFacebook(uuid, game->FacebookMyUser, failed,
                                                                      notFound);
    // The login follows only a successful registration, since it is the registration that ties the
    // account to this device's uuid.
    if (!failed) co_await game->StartLoginAPI(game->FacebookMyUser, notFound, failed);
    if (notFound) {
        // notFound is local to this routine, and Enter tests only failed. Without this line, Enter
        // would go on to the next scene behind the notice.
        failed.Set();
        TellMigration();
    }
    if (!failed && !HowToLoginDialog::IsGuest) co_await ApiGetUserMissions(failed);
}

// Notes whether the first draw is done.
engine::Routine TitleSceneController::ApiGetUserMissions(engine::Action<> failedCallback) {
    constexpr int firstDraw = 1;
    auto message = MessageGetUserMissions::New();
    co_await message->Send();
    // There is no reply if the request failed. The caller then learns of it through
    // failedCallback, and the saved key stays as it was.
    auto reply = message->ReceiveData();
    if (!reply) {
        Debug::Log("ミッションAPI取得失敗");
        failedCallback();
        co_return;
    }
    // Empty entries are skipped. Mission 1 in state 1 or 2 sets the key. In another state it
    // changes nothing, so a key that was set once is not taken back here.
    for (const auto& mission : reply->user_mission)
        if (mission && mission->mission_id == firstDraw && (mission->state == 1 || mission->state == 2))
            SaveDataUtility::Set(SaveDataUtility::KeyFirstScoutFinish, 1);
}

engine::Routine TitleSceneController::FinishTutorial(Happened failed) {
    // Acts only if the saved flag is FirstTutorialFinishErrorFlag, which stands for a finish that
    // the server still has to be told about. The flag changes only after the request succeeds, so
    // a failure leaves it in place for another try.
    if (SaveDataUtility::GetInt(SaveDataUtility::KeyTutorialFinish) !=
        SaveDataUtility::FirstTutorialFinishErrorFlag)
        co_return;
    co_await TutorialManager::Instance()->SetFinishInitTutorialApi(failed);
    if (failed) co_return;  // the next start tells the server
    SaveDataUtility::Set(SaveDataUtility::KeyTutorialFinish, SaveDataUtility::FirstTutorialFinishFlag);
    SaveDataUtility::SaveUserData();
}

void TitleSceneController::GoOn() {
    // The order sets the priority: a needed download comes before the tutorial draw, and Home is
    // left for players who need neither. The draw isn't lost by the detour, because its key isn't
    // changed here.
    if (AssetBundleManager::Instance()->IsDownloadNeeded()) {
        ChangeScene(GameSceneName::Download);
    } else if (SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout) ==
               SaveDataUtility::LoginFirstScoutFlag) {
        auto tutorialDraw = std::make_shared<PlayGachDeliveryData>();
        tutorialDraw->IsTutorial = true;
        ChangeScene(GameSceneName::Scout, tutorialDraw);
    } else {
        ChangeScene(GameSceneName::Home);
    }
}

// The buttons.

void TitleSceneController::OnNewsButton() {
    // Generate may return nothing, and then no dialog opens.
    if (auto dialog = NewsDialog::Generate()) dialog->RequestBegin();
}

void TitleSceneController::OnContactButton() { OpenContactRequest(); }

void TitleSceneController::OnClearButton() {
    auto dialog = CommonDialog::Generate(Dialog::SizeType::CommonLarge, nullptr, nullptr);
    // The result tells the dialog whether to close. Any button but OK returns true. OK returns
    // false, so the warning stays open behind the question until that is answered.
    dialog->OnSelected = [this, dialog](ButtonDialog& pressed) {
        if (pressed.Result != ButtonDialog::ButtonAreaType::OK) return true;
        auto question = CommonDialog::GenerateSelection(
            TextOf("CACHECLEAR_CONFIRMATION"), {this, [this, dialog](ButtonDialog& answer) {
                                                    // Declining the question leaves the warning open and
                                                    // the cache untouched. The cache is cleared only
                                                    // after OK in both dialogs, and the warning is then
                                                    // closed from here.
                                                    if (answer.Result != ButtonDialog::ButtonAreaType::OK)
                                                        return;
                                                    AssetBundleDownload->CacheAllClear();
                                                    dialog->RequestEnd();
                                                }});
        question->DialogAnime = Dialog::DialogAnimeType::Anime2;
        question->RequestBegin();
        return false;
    };
    dialog->SetTitle(TextOf("CACHECLEAR_TITLE"));
    dialog->SetText(TextOf("CACHECLEAR_WARNING"));
    dialog->SetupButtonOK();
    // The second button needs no handler of its own, because OnSelected treats everything but OK
    // as a cancellation.
    dialog->SetButtonWithTextID(ButtonDialog::ButtonAreaType::Area2, ButtonCaller::ButtonType::Label_Normal_M,
                                UISoundType::OK, "COMMON_BUTTON_CANCEL");
    dialog->RequestBegin();
}

REGISTER_COMPONENT(TitleSceneController)

}  // namespace game
