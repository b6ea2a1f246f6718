#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/ui/dialog/ButtonDialog.h"

// Dialogs for transferring an account to another device. Transfer IDs and passwords are never logged.
namespace game {

// Asks for confirmation before a new transfer ID is created, then opens a MigrationDialog.
class CheckMigrationDialog : public ButtonDialog {
public:
    static engine::Ptr<CheckMigrationDialog> GenerateCheckMigration();

    BOOST_DESCRIBE_CLASS(CheckMigrationDialog, (ButtonDialog), (), (), ())
};

// Displays the transfer ID and password for moving this account to another device. The server creates both
// before the dialog opens. The player can select and copy them.
class MigrationDialog : public ButtonDialog {
public:
    static engine::Ptr<MigrationDialog> GenerateMigration();

private:
    engine::Routine OnRegisted() override;

    engine::Ptr<engine::Text> UserId;
    engine::Ptr<engine::TextInput> PasswordInputFiled;

    BOOST_DESCRIBE_CLASS(MigrationDialog, (ButtonDialog), (), (), (UserId, PasswordInputFiled))
};

// Asks for the transfer ID and password that are displayed on the other device.
class DataMigrationInputDialog : public ButtonDialog {
public:
    struct Typed {
        std::string id, password;
    };
    static engine::Task<std::optional<Typed>> AskForTransferData();  // no value if cancelled

private:
    engine::Ptr<engine::TextInput> IDInputField, PasswardInputField;

    BOOST_DESCRIBE_CLASS(DataMigrationInputDialog, (ButtonDialog), (), (), (IDInputField, PasswardInputField))
};

}  // namespace game
