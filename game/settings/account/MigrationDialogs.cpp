/*
 * Handles both sides of an account transfer. On the old device, a confirmation leads to a dialog
 * that requests an ID and password from the server and displays them. On the new device, an input
 * dialog collects these two values and returns them to its caller.
 */
#include "game/settings/account/MigrationDialogs.h"

#include "engine/core/Register.h"
#include "game/net/AccountMessages.h"

namespace game {

engine::Ptr<CheckMigrationDialog> CheckMigrationDialog::GenerateCheckMigration() {
    return Make<CheckMigrationDialog>(Buttons::Selection, [](ButtonDialog& answer) {
        if (answer.Result == ButtonAreaType::OK) MigrationDialog::GenerateMigration()->RequestBegin();
    });
}

engine::Ptr<MigrationDialog> MigrationDialog::GenerateMigration() {
    auto dialog = Make<MigrationDialog>(Buttons::OK);
    // The dialog is returned without waiting for the server, so its fields are filled in later.
    // Without a reply, they stay unchanged.
    dialog->StartRoutine(dialog->RequestTransferData());
    return dialog;
}

engine::Routine MigrationDialog::RequestTransferData() {
    auto message = MessageSetUserChangePass::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    UserId->SetText(reply->change_id);
    PasswordInputFiled->SetValue(reply->change_password);
}

engine::Task<std::optional<DataMigrationInputDialog::TransferData>>
DataMigrationInputDialog::AskForTransferData() {
    // The text fields no longer exist when Ask returns, so their values are read when the dialog closes.
    auto transferData = std::make_shared<TransferData>();
    // The lambda and this routine share one TransferData, so the values outlive the dialog.
    auto readFields = [transferData](ButtonDialog& closedDialog) {
        auto& input = static_cast<DataMigrationInputDialog&>(closedDialog);
        *transferData = {input.IDInputField->GetValue(), input.PasswardInputField->GetValue()};
    };
    auto dialog = Make<DataMigrationInputDialog>(Buttons::Selection, readFields);
    // Anything but a confirmation gives nullopt, which HowToLoginDialog treats as a cancelled
    // transfer.
    if (!co_await dialog->Ask()) co_return std::nullopt;
    co_return *transferData;
}

REGISTER_COMPONENT(CheckMigrationDialog)
REGISTER_COMPONENT(MigrationDialog)
REGISTER_COMPONENT(DataMigrationInputDialog)

}  // namespace game
