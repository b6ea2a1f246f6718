#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/ui/dialog/ButtonDialog.h"

// Dialogs for transferring an account to another device. Transfer IDs and passwords are never logged.
namespace game {

// Asks whether to create a new transfer ID. If the player agrees, opens a MigrationDialog, which creates it.
class CheckMigrationDialog : public ButtonDialog {
public:
    static engine::Ptr<CheckMigrationDialog> GenerateCheckMigration();

    BOOST_DESCRIBE_CLASS(CheckMigrationDialog, (ButtonDialog), (), (), ())
};

// Requests a transfer ID and a password from the server, and displays them. The player enters them on another
// device to move the account there.
class MigrationDialog : public ButtonDialog {
public:
    static engine::Ptr<MigrationDialog> GenerateMigration();

private:
    engine::Routine RequestTransferData();

    engine::Ptr<engine::Text> UserId;
    engine::Ptr<engine::TextInput> PasswordInputFiled;

    BOOST_DESCRIBE_CLASS(MigrationDialog, (ButtonDialog), (), (), (UserId, PasswordInputFiled))
};

// Asks for the transfer ID and password that were displayed on the player's previous device.
class DataMigrationInputDialog : public ButtonDialog {
public:
    struct TransferData {
        std::string id, password;
    };
    // Returns the ID and password entered by the player, or nothing if the player cancels.
    static engine::Task<std::optional<TransferData>> AskForTransferData();

private:
    engine::Ptr<engine::TextInput> IDInputField, PasswardInputField;

    BOOST_DESCRIBE_CLASS(DataMigrationInputDialog, (ButtonDialog), (), (), (IDInputField, PasswardInputField))
};

}  // namespace game
