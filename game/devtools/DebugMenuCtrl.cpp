/*
 * Runs a single menu object that survives scene changes, and turns its button clicks into scene
 * changes, dialogs and toggled overlays. A screen opened by name or by a tool button passes
 * through OpenScreen, which replaces the routine in screenOpening; LogInAndOpen then gets past the
 * title screen before it changes the scene. The buttons for the title screen and the match change
 * the scene directly, and stop that routine so that it can't change the scene again afterwards.
 * Deleting user data runs as a separate routine, started from a confirmation dialog.
 */
#include "game/devtools/DebugMenuCtrl.h"

#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/match/session/MatchSceneController.h"
#include "game/net/MatchCommonData.h"
#include "game/net/club/UserDataManager.h"
#include "game/settings/account/HowToLoginDialog.h"
#include "game/settings/options/LanguageSwitchingDialog.h"
#include "game/start/TitleSceneController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

bool IsAtTitle() { return GameSceneManager::Instance()->CurrentSceneName() == GameSceneName::Title; }

void Toggle(const engine::Ptr<engine::SceneObject>& object) { object->SetActive(!object->ActiveSelf()); }

}  // namespace

void DebugMenuCtrl::OnCreated() {
    // The first menu wins: a later copy destroys its own object and leaves `instance` untouched.
    if (instance) {
        engine::Destroy(Object());
        return;
    }
    instance = engine::Ptr<DebugMenuCtrl>(this);
    engine::World::KeepAcrossScenes(Object());
}

void DebugMenuCtrl::OnFrame() {
    CountryName->SetText(TextManager::Instance().LangauageName);
    // Without a UserDataManager the ID label keeps its text; with one but no player data, the
    // number is left blank.
    if (!UserDataManager::IsExists()) return;
    const auto& player = UserDataManager::Instance()->UserData;
    SetUserID(player ? std::to_string(player->id) : "");
}

void DebugMenuCtrl::SetUserID(const std::string& userID) { UserID->SetText("UserID: " + userID); }

void DebugMenuCtrl::OpenScreenByName(const std::string& name) {
    auto screen = FindEnumValue<GameSceneName>(name);
    // The name must match a GameSceneName whose scene exists. Otherwise an error is logged, and
    // the menu and any pending opening stay as they are.
    if (screen && GameSceneManager::SceneExists(*screen))
        OpenScreen(*screen);
    else
        Debug::LogError("unknown screen: ", name);
}

void DebugMenuCtrl::OpenScreen(GameSceneName screen) {
    SetMenuOpen(false);
    // Stops an opening that is still waiting for the login or download, so that only the latest
    // request changes the scene.
    screenOpening.Stop();
    screenOpening = StartRoutine(LogInAndOpen(screen));
}

void DebugMenuCtrl::OpenTestScreen(GameSceneName screen) {
    // Nothing in this class resets the flag, so it outlasts the test screen.
    IsBusy = true;
    OpenScreen(screen);
}

// Opens a screen. On the title screen, first logs in and waits for the download to finish, because all other
// screens require the master tables and the asset bundles.
engine::Routine DebugMenuCtrl::LogInAndOpen(GameSceneName screen) {
    // The title screen ignores the start button while it is busy, so press it in every frame.
    while (auto title = engine::World::FindFirst<TitleSceneController>()) {
        title->OnStartButton();
        // The loop ends once the login dialog appears and guest login is chosen. Away from the
        // title screen there is no TitleSceneController, so the loop is skipped and no login takes
        // place.
        if (auto login = engine::World::FindFirst<HowToLoginDialog>()) {
            login->OnClickLoginButton(static_cast<int>(HowToLoginDialog::LoginType::Guest));
            break;
        }
        co_await engine::NextFrame();
    }

    auto scenes = GameSceneManager::Instance();
    // Leaving the title isn't enough: the download screen comes under the same wait, and a scene
    // change in progress must finish before the next one is requested.
    co_await engine::Until([scenes] {
        const GameSceneName current = scenes->CurrentSceneName();
        return !scenes->IsChangingScene() && current != GameSceneName::Title &&
               current != GameSceneName::Download;
    });
    scenes->ChangeScene(screen, nullptr, {.fadeOn = true});
}

void DebugMenuCtrl::OnClickOpenClose() {
    // The panel's position is the only record of its state: x is 0 when open and negative when
    // closed.
    const bool isClosed = ContentsParent->transform.AnchoredPosition().x < 0;
    SetMenuOpen(isClosed);
}

// Opens or closes the menu. When it is closed, a strip with its handle remains visible at the edge of the
// screen.
void DebugMenuCtrl::SetMenuOpen(bool isOpen) {
    constexpr float strip = 100;
    engine::Transform& panel = ContentsParent->transform;
    // A panel 600 wide closes to x = 100 - 600 = -500, which leaves 100 visible. The panel must be
    // wider than the strip, or its closed x wouldn't be negative and OnClickOpenClose would take
    // it for open.
    panel.SetAnchoredPosition({isOpen ? 0 : strip - panel.Size().x, panel.AnchoredPosition().y});
}

void DebugMenuCtrl::OnClickX() { Object()->SetActive(false); }

void DebugMenuCtrl::OnClickGoToTitleButton() {
    // Comes before the title check, so that on the title screen this button still cancels an
    // opening that is waiting there.
    screenOpening.Stop();
    if (IsAtTitle()) return;
    SetMenuOpen(false);
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Title);
}

void DebugMenuCtrl::OnClickGoToMatch() {
    // On the title screen the click has no effect, and a pending opening continues.
    if (IsAtTitle()) return;
    screenOpening.Stop();
    SetMenuOpen(false);

    auto delivery = std::make_shared<MatchDeliveryData>();
    delivery->Type = TeamType::None;
    delivery->IsHithlightDebugMode = true;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, delivery, {.updateHeader = false});
}

void DebugMenuCtrl::OnClickMatchForceChangeButton() {
    IsBusy = true;
    MatchApiReceiveData::MatchCommonData::IsForceChangeDebug = true;
}

// Toggles the debug buttons of the match screen. The label in the debug menu says whether the next click
// turns them on or off.
void DebugMenuCtrl::OnClickMatchQualitySetting() {
    // A reference, so that the flip below changes the match screen's static flag itself.
    bool& isOn = MatchSceneController::DebugButtonEnabled;
    isOn = !isOn;
    MatchQualitySettingText->SetText(isOn ? "Match Quality Button \n OFF" : "Match Quality Button \n  ON");
}

void DebugMenuCtrl::OnClickFirstGachaSaveClear() {
    SaveDataUtility::Set(SaveDataUtility::KeyFirstScout, 0);
    SaveDataUtility::SaveUserData();
}

void DebugMenuCtrl::OnClickSelectLanguageViewButton() {
    SetMenuOpen(false);
    constexpr bool isOnlyOK = true;
    LanguageSwitchingDialog::GenerateForLanguageSwitching(isOnlyOK)->RequestBegin();
}

void DebugMenuCtrl::OnClickCountryName() { Toggle(DebugSelectLanguageViewCtrl); }

void DebugMenuCtrl::SetLanguage(int index) { LanguageSwitchingDialog::SetLanguage(index); }

void DebugMenuCtrl::OnClickUserDataClearButton() {
    // Repeated clicks can't stack a second dialog on a pending question or start a second deletion
    // while one runs.
    if (IsBusy || question || dataClearing.IsRunning()) return;
    SetMenuOpen(false);

    if (IsAtTitle()) {
        // On the title screen nothing is deleted: the dialog just asks the user to log in first.
        question = CommonDialog::GenerateOK("ログインしてからユーザーデータを削除してください");
    } else {
        auto clearIfConfirmed = [this](ButtonDialog& dialog) {
            // The dialog also has a cancel button, so the callback must check which one was chosen
            // before it starts the deletion.
            const bool isConfirmed = dialog.Result == ButtonDialog::ButtonAreaType::OK;
            if (isConfirmed) dataClearing = StartRoutine(ClearUserData());
        };
        question = CommonDialog::GenerateOK("ユーザーデータを削除しますか？", {this, clearIfConfirmed});
        // Adds the cancel button in the second area, which turns the plain OK dialog into a
        // choice.
        question->SetButtonWithTextID(ButtonDialog::ButtonAreaType::Area2,
                                      ButtonCaller::ButtonType::Label_Normal_M, UISoundType::OK,
                                      "COMMON_BUTTON_CANCEL");
        question->ShowTitle("ユーザーデータ削除");
    }
    question->RequestBegin();
}

engine::Routine DebugMenuCtrl::ClearUserData() {
    co_await GameManager::Instance()->ClearUser();
    // Runs after the deletion has finished, so the overlay shows the server name as it is then.
    ServerIP->ShowServerIP();
}

// Toggling the debug overlays

void DebugMenuCtrl::OnClickUUIDButton() { Toggle(UUID); }
void DebugMenuCtrl::OnClickServerIPButton() {
    // DebugServerIP has no per-frame update, so its text is refreshed here before the overlay is
    // toggled.
    ServerIP->ShowServerIP();
    Toggle(ServerIP->Object());
}
void DebugMenuCtrl::OnClickMemoryButton() { Toggle(Memory); }
void DebugMenuCtrl::OnClickFPSButton() { Toggle(FPS); }

REGISTER_COMPONENT(DebugMenuCtrl)

}  // namespace game
