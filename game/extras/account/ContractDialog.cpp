/*
 * Creates a dialog with a close button that shows the text passed by the caller.
 */
#include "game/extras/account/ContractDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<ContractDialog> ContractDialog::GenerateForContract(const std::string& message,
                                                                EndedDelegate onEnded,
                                                                SelectedDelegate onSelected) {
    auto dialog = Dialog::Generate<ContractDialog>(PrefabPath);
    dialog->SetupBase(std::nullopt, std::move(onEnded), std::move(onSelected));
    dialog->SetupButtonClose();
    // Set before the return, so the caller receives a dialog that already holds its message.
    dialog->Message->SetText(message);
    return dialog;
}

REGISTER_COMPONENT(ContractDialog)

}  // namespace game
