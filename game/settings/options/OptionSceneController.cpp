/*
 * Runs the settings screen: OnStart copies the saved settings to the switches, and the handlers
 * save each change at once. Account linking has its own state, CurrentTogglesIndex, which
 * ShowMigrationState keeps in step with the switch, the texts and the filter over the transfer
 * button. Steps that wait for the player's answer, such as changing the language or asking to log
 * in, run as routines. Other dialogs are requested and then left to themselves.
 */
#include "game/settings/options/OptionSceneController.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/settings/account/FacebookManager.h"
#include "game/settings/account/MigrationDialogs.h"
#include "game/settings/options/CoinsDisplayDialog.h"
#include "game/settings/options/LanguageSwitchingDialog.h"
#include "game/settings/pages/LegalDialogs.h"
#include "game/settings/pages/NewsDialog.h"
#include "game/settings/pages/SupportDesk.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

// Writes the user data immediately, so a change doesn't depend on how the player leaves the
// screen.
void SaveSetting(std::string_view setting, int value) {
    SaveDataUtility::Set(setting, value);
    SaveDataUtility::SaveUserData();
}

}  // namespace

engine::Routine OptionSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();

    soundController->Initialize();
    ToggleResolution->SetActive(SaveDataUtility::GetInt(SaveDataUtility::KeyResolution));
    ToggleShadow->SetActive(SaveDataUtility::GetInt(SaveDataUtility::KeyShadow));
    ToggleNotification->SetActive(SaveDataUtility::GetInt(SaveDataUtility::KeyNotification));

    // Without a login the club is shown as unlinked whatever was saved. The saved state isn't
    // overwritten, so it counts again once the player is logged in.
    int migrationState = LinkOff;
    if (FacebookManager::IsLogin())
        migrationState = SaveDataUtility::GetInt(SaveDataUtility::KeyMigrationState);
    ShowMigrationState(migrationState);

    co_await SceneBase::OnStart();
}

// The active index is saved as it is, 0 or 1, and OnStart passes the same number back to the
// switch.
void OptionSceneController::OnClickResolution(engine::Ptr<SwitchSet> switchSet) {
    SaveSetting(SaveDataUtility::KeyResolution, switchSet->GetActive());
}
void OptionSceneController::OnClickShadow(engine::Ptr<SwitchSet> switchSet) {
    SaveSetting(SaveDataUtility::KeyShadow, switchSet->GetActive());
}
void OptionSceneController::OnClickNotification(engine::Ptr<SwitchSet> switchSet) {
    SaveSetting(SaveDataUtility::KeyNotification, switchSet->GetActive());
}

void OptionSceneController::OnDisplayInfomation() { NewsDialog::Generate()->RequestBegin(); }
void OptionSceneController::OnDisplayLawRight() { LawRightDialog::Generate()->RequestBegin(); }
void OptionSceneController::OnContactButton() { OpenContactRequest(); }
void OptionSceneController::OnDisplayCoins() {
    auto player = UserDataManager::Instance();
    auto dialog = CoinsDisplayDialog::Generate();
    dialog->SetCoins(player->GetPaidCoin(), player->GetFreeCoin());
    dialog->RequestBegin();
}

void OptionSceneController::OnLanguageSwitchingButton() { StartRoutine(SwitchLanguage()); }

engine::Routine OptionSceneController::SwitchLanguage() {
    constexpr bool isOnlyOK = false;
    // Waits until the dialog has closed, because the labels can only be updated after the language
    // has been applied. The result isn't checked, so the labels are also set up again after a
    // cancellation.
    co_await LanguageSwitchingDialog::GenerateForLanguageSwitching(isOnlyOK)->Show();
    ResetText();
}

// Updates the labels of this screen after a change of the language.
void OptionSceneController::ResetText() {
    for (const auto& setter : Object()->GetAllInChildren<TextSetter>(true)) setter->Setup();
}

// Transferring the account to another device

void OptionSceneController::OnDisplayMigration() {
    StartRoutine(MenuDirection::SwitchByFade(Configuration, Migrations));
}
// Reverses OnDisplayMigration by fading between the same two panels with the arguments swapped.
void OptionSceneController::OnMigrationBack() {
    StartRoutine(MenuDirection::SwitchByFade(Migrations, Configuration));
}

void OptionSceneController::OnClickPassingPasswordButton() {
    CheckMigrationDialog::GenerateCheckMigration()->RequestBegin();
}

void OptionSceneController::OnChangeFaceBook(engine::Ptr<SwitchSet> switchSet) {
    // Switch positions start at 0 and states at 1: position 1 becomes state 2, LinkOn.
    OnValueChangeMigrationToggle(StateAt(switchSet->GetActive()));
}

// Links the club to a social account, or unlinks it. If the player isn't logged in to the social network,
// offers to open the title screen, where they can log in.
void OptionSceneController::OnValueChangeMigrationToggle(int toggleIndex) {
    // Choosing the current state again saves nothing and, in particular, doesn't ask the player to
    // log in.
    if (toggleIndex == CurrentTogglesIndex) return;
    if (toggleIndex == LinkOn && !FacebookManager::IsLogin()) {
        // Nothing is saved on this path, and CurrentTogglesIndex remains LinkOff while the
        // question is open.
        StartRoutine(AskToOpenTitle());
        return;
    }
    SaveSetting(SaveDataUtility::KeyMigrationState, toggleIndex);
    ShowMigrationState(toggleIndex);
}

// If the player declines, only the switch has to be moved back to off, because the rest of the
// panel was never changed.
engine::Routine OptionSceneController::AskToOpenTitle() {
    const bool wantsToLogIn = co_await CommonDialog::Ask(TextOf("OPTION_FACEBOOK_DIALOG_TEXT"));
    if (wantsToLogIn)
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Title);
    else
        ToggleFaceBook->SetActive(SwitchPositionOf(LinkOff));
}

// Updates the account transfer panel. Clubs that are linked to a social account don't need a transfer ID, so
// the button that creates one is disabled.
void OptionSceneController::ShowMigrationState(int state) {
    // Any value other than LinkOn counts as LinkOff, so a saved 0 shows the club as unlinked
    // instead of giving position -1.
    CurrentTogglesIndex = state == LinkOn ? LinkOn : LinkOff;
    const int position = SwitchPositionOf(CurrentTogglesIndex);
    ToggleFaceBook->SetActive(position);
    // Shows just the text for the current state: entry 0 for LinkOff, entry 1 for LinkOn.
    for (std::size_t i = 0; i < MigrationText.size(); ++i)
        MigrationText[i]->SetActive(static_cast<int>(i) == position);
    PassFilter->SetActive(CurrentTogglesIndex == LinkOn);
}

REGISTER_COMPONENT(OptionSceneController)

}  // namespace game
