#pragma once
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks before a new transfer ID is made, and shows it.
class CheckMigrationDialog : public ButtonDialog {
public:
    static constexpr const char* PrefabPath = "UI/Dialog/Prefabs/CheckMigrationDialog";
    static engine::Ptr<CheckMigrationDialog> GenerateCheckMigration();

    BOOST_DESCRIBE_CLASS(CheckMigrationDialog, (ButtonDialog), (), (), ())
};

}  // namespace game
