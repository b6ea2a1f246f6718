/*
 * Creates the transfer input dialog with a fixed size type and selection buttons.
 */
#include "game/extras/account/DataMigrationInputDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<DataMigrationInputDialog> DataMigrationInputDialog::Generate(EndedDelegate onEnded) {
    auto dialog = Dialog::Generate<DataMigrationInputDialog>(PrefabPath);
    // No selection callback is passed, so onEnded is how the caller learns of the answer.
    dialog->SetupBase(SizeType::CommonMidium, std::move(onEnded), nullptr);
    dialog->SetupButtonSelection();
    return dialog;
}

REGISTER_COMPONENT(DataMigrationInputDialog)

}  // namespace game
