/*
 * Creates the dialog first and fills in the transfer ID and password when the server's reply has
 * arrived.
 */
#include "game/extras/account/MigrationDialog.h"

#include "engine/core/Register.h"
#include "game/net/AccountMessages.h"

namespace game {

engine::Ptr<MigrationDialog> MigrationDialog::GenerateMigration() {
    auto dialog = Dialog::Generate<MigrationDialog>(PrefabPath);
    dialog->SetupBase(std::nullopt, nullptr, nullptr);
    dialog->SetupButtonOK();
    dialog->StartRoutine(dialog->GetTransferData());
    return dialog;
}

engine::Routine MigrationDialog::GetTransferData() {
    auto message = MessageSetUserChangePass::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    // Without a reply, both fields keep their previous content and the dialog remains with its OK
    // button.
    if (!reply) co_return;
    UserId->SetText(reply->change_id);
    PasswordInputFiled->SetValue(reply->change_password);
}

REGISTER_COMPONENT(MigrationDialog)

}  // namespace game
