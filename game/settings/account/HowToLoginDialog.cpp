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
    const bool isNew = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == -1;
    dialog->GuestText->SetText(
        TextOf(isNew ? "HOW_TO_LOGIN_GUEST_NOT_EXIST_SAVE" : "HOW_TO_LOGIN_GUEST_EXIST_SAVE"));
    return dialog;
}

void HowToLoginDialog::OnClickLoginButton(int loginTypeID) {
    if (IsLoginProcess || isAnswered) return;
    IsLoginProcess = true;
    CurrentLoginType = static_cast<LoginType>(loginTypeID);
    StartRoutine(RunLogin(CurrentLoginType));
}

engine::Routine HowToLoginDialog::RunLogin(LoginType type) {
    switch (type) {
        case LoginType::Facebook:
            co_await FacebookManager::Instance()->FaceBookLoginProcess(nullptr);
            IsLoginProcess = false;
            // If the login is incomplete, the dialog stays open, so the player can choose again.
            if (!FacebookManager::Instance()->HasUser()) co_return;
            break;
        case LoginType::Migration:
            co_await TransferAccount();
            co_return;
        case LoginType::Guest:
            IsGuest = true;
            break;
        case LoginType::AlreadyFacebookLogin:
            break;
    }
    Answer(true);
}

engine::Routine HowToLoginDialog::TransferAccount() {
    const bool hasClub = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == 1;
    if (hasClub && !co_await AskToGiveUpClub()) {
        Answer(false);
        co_return;
    }

    const auto entered = co_await DataMigrationInputDialog::AskForTransferData();
    if (!entered) {
        Answer(false);
        co_return;
    }

    const bool isTransferred =
        co_await UserDataManager::Instance()->ChangeUserAPI(entered->id, entered->password);
    Answer(isTransferred);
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
    if (!UserDataManager::Instance()->IsUserDataChangeProcess) Answer(false);
}

void HowToLoginDialog::Answer(bool isDone) {
    if (isAnswered) return;
    isAnswered = true;
    if (isDone)
        CloseCallbackAction();
    else
        CancelCallbackAction();
    RequestEnd();
}

REGISTER_COMPONENT(HowToLoginDialog)

}  // namespace game
