#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/ui/dialog/ButtonDialog.h"

// The dialogs by which an account moves to another device. What they show and take is never logged.
namespace game {

// Asks before a new transfer ID is made, and shows it.
class CheckMigrationDialog : public ButtonDialog {
public:
    static engine::Ptr<CheckMigrationDialog> GenerateCheckMigration();

    BOOST_DESCRIBE_CLASS(CheckMigrationDialog, (ButtonDialog), (), (), ())
};

// Shows the transfer ID and password by which another device can take over this account; both are made by the
// server before it is seen. They can be selected and copied.
class MigrationDialog : public ButtonDialog {
public:
    static engine::Ptr<MigrationDialog> GenerateMigration();

private:
    engine::Routine OnRegisted() override;

    engine::Ptr<engine::Text> UserId;
    engine::Ptr<engine::TextInput> PasswordInputFiled;

    BOOST_DESCRIBE_CLASS(MigrationDialog, (ButtonDialog), (), (), (UserId, PasswordInputFiled))
};

// Asks for the transfer ID and password that another device shows.
class DataMigrationInputDialog : public ButtonDialog {
public:
    struct Typed {
        std::string id, password;
    };
    static engine::Answer<std::optional<Typed>> AskForTransferData();  // nothing from who gives it up

private:
    engine::Ptr<engine::TextInput> IDInputField, PasswardInputField;

    BOOST_DESCRIBE_CLASS(DataMigrationInputDialog, (ButtonDialog), (), (), (IDInputField, PasswardInputField))
};

}  // namespace game
