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
    if (type == LoginType::Facebook) {
        co_await FacebookManager::Instance()->FaceBookLoginProcess(nullptr);
        IsLoginProcess = false;
        // If the login is incomplete, the dialog stays open, so the player can choose again.
        if (!FacebookManager::Instance()->HasUser()) co_return;
    }
    if (type == LoginType::Migration) {
        co_await TransferAccount();
        co_return;
    }
    if (type == LoginType::Guest) IsGuest = true;
    Answer(true);
}

engine::Routine HowToLoginDialog::TransferAccount() {
    const bool hasClub = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == 1;
    std::optional<DataMigrationInputDialog::TransferData> entered;
    if (!hasClub || co_await AskToGiveUpClub())
        entered = co_await DataMigrationInputDialog::AskForTransferData();
    const bool isTransferred =
        entered && co_await UserDataManager::Instance()->ChangeUserAPI(entered->id, entered->password);
    Answer(isTransferred);
    if (entered && !isTransferred)
        CommonDialog::GenerateOK(TextManager::Instance().GetString("DATA_MIGRATION_FAILED"))->RequestBegin();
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
    (isDone ? CloseCallbackAction : CancelCallbackAction)();
    RequestEnd();
}

REGISTER_COMPONENT(HowToLoginDialog)

}  // namespace game
