/*
 * Runs the login that the player picks and reports its outcome through EndWith, which calls one of
 * the two callbacks and closes the dialog. A social login is left to FacebookManager, and a
 * transfer asks for ID and password before UserDataManager switches the account. Only an
 * incomplete social login keeps the dialog open for another choice.
 */
#include "game/settings/account/HowToLoginDialog.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/settings/account/FacebookManager.h"
#include "game/settings/account/MigrationDialogs.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {

engine::Ptr<HowToLoginDialog> HowToLoginDialog::Generate() {
    auto dialog = Make<HowToLoginDialog>(Buttons::None);
    // -1 marks a new player here, while TransferAccount looks for 1 to detect an existing club.
    const bool isNewPlayer = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == -1;
    dialog->GuestText->SetText(
        TextOf(isNewPlayer ? "HOW_TO_LOGIN_GUEST_NOT_EXIST_SAVE" : "HOW_TO_LOGIN_GUEST_EXIST_SAVE"));
    return dialog;
}

void HowToLoginDialog::OnClickLoginButton(int loginTypeID) {
    // The second condition covers taps between the callback and the disappearance of the dialog.
    if (IsLoginProcess || isCallbackCalled) return;
    IsLoginProcess = true;
    CurrentLoginType = static_cast<LoginType>(loginTypeID);
    StartRoutine(RunLogin(CurrentLoginType));
}

engine::Routine HowToLoginDialog::RunLogin(LoginType type) {
    switch (type) {
        case LoginType::Facebook:
            // No end action is needed, because this routine awaits the login itself and then
            // checks HasProfile.
            co_await FacebookManager::Instance()->FaceBookLoginProcess(nullptr);
            // Reset before the check, because the buttons would otherwise stay ignored when the
            // dialog remains open.
            IsLoginProcess = false;
            // If the login is incomplete, the dialog stays open, so the player can choose again.
            if (!FacebookManager::Instance()->HasProfile()) co_return;
            break;
        case LoginType::Migration:
            co_await TransferAccount();
            co_return;
        case LoginType::Guest:
            // Set before EndWith, so the close callback can already read it.
            IsGuest = true;
            break;
        case LoginType::AlreadyFacebookLogin:
            break;
    }
    EndWith(CloseCallbackAction);
}

engine::Routine HowToLoginDialog::TransferAccount() {
    const bool hasClub = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == 1;
    // The question appears only if there is a club to lose; without one, the input dialog follows
    // directly.
    if (hasClub && !co_await AskToGiveUpClub()) {
        EndWith(CancelCallbackAction);
        co_return;
    }

    const auto transferData = co_await DataMigrationInputDialog::AskForTransferData();
    if (!transferData) {
        EndWith(CancelCallbackAction);
        co_return;
    }

    const bool isTransferred =
        co_await UserDataManager::Instance()->ChangeUserAPI(transferData->id, transferData->password);
    EndWith(isTransferred ? CloseCallbackAction : CancelCallbackAction);
    if (!isTransferred) CommonDialog::GenerateOK(TextOf("DATA_MIGRATION_FAILED"))->RequestBegin();
}

engine::Task<bool> HowToLoginDialog::AskToGiveUpClub() {
    auto question = CommonDialog::Generate(SizeType::CommonMidium);
    question->SetTitle(TextOf("DATA_MIGRATION_TITLE"));
    question->SetText(TextOf("DATA_MIGRATION_OWN_CLUB"));
    question->SetupButtonSelection();
    co_return co_await question->Ask();
}

void HowToLoginDialog::CloseTheDialog() {
    if (!UserDataManager::Instance()->IsUserDataChangeProcess) EndWith(CancelCallbackAction);
}

// Calls one of the two callbacks and closes the dialog, unless a callback has already been called.
void HowToLoginDialog::EndWith(const engine::Action<>& callback) {
    if (isCallbackCalled) return;
    // Set before the call, so a callback that leads back here, for example through CloseTheDialog,
    // can't trigger a second one.
    isCallbackCalled = true;
    callback();
    RequestEnd();
}

REGISTER_COMPONENT(HowToLoginDialog)

}  // namespace game
