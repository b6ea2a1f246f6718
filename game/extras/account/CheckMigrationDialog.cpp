/*
 * Asks for confirmation and, on OK, opens the dialog that requests the transfer data.
 */
#include "game/extras/account/CheckMigrationDialog.h"

#include "engine/core/Register.h"
#include "game/extras/account/MigrationDialog.h"

namespace game {

engine::Ptr<CheckMigrationDialog> CheckMigrationDialog::GenerateCheckMigration() {
    auto dialog = Dialog::Generate<CheckMigrationDialog>(PrefabPath);
    // Serves as the end callback, so the next dialog is created once this one has ended; results
    // other than OK open nothing.
    auto showData = [](ButtonDialog& answer) {
        if (answer.Result == ButtonAreaType::OK) MigrationDialog::GenerateMigration()->RequestBegin();
    };
    dialog->SetupBase(std::nullopt, showData, nullptr);
    dialog->SetupButtonSelection();
    return dialog;
}

REGISTER_COMPONENT(CheckMigrationDialog)

}  // namespace game
