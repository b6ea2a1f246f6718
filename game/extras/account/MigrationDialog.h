#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows the transfer ID and password by which another device can take over this account; both are made by the
// server while it opens. They can be selected and copied, and are never logged.
class MigrationDialog : public ButtonDialog {
public:
    static constexpr const char* PrefabPath = "UI/Dialog/Prefabs/MigrationDialog";
    static engine::Ptr<MigrationDialog> GenerateMigration();

private:
    engine::Routine GetTransferData();

    engine::Ptr<engine::Text> UserId;
    engine::Ptr<engine::TextInput> PasswordInputFiled;

    BOOST_DESCRIBE_CLASS(MigrationDialog, (ButtonDialog), (), (), (UserId, PasswordInputFiled))
};

}  // namespace game
