/*
 * Creates a dialog with just a close button, passes both callbacks on to it and sets its text, but
 * leaves the call to RequestBegin to others.
 */
#include "game/settings/account/ContractDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<ContractDialog> ContractDialog::GenerateForContract(const std::string& message,
                                                                EndedDelegate onEnded,
                                                                SelectedDelegate onSelected) {
    auto dialog = Make<ContractDialog>(Buttons::Close, std::move(onEnded), std::move(onSelected));
    dialog->Message->SetText(message);
    return dialog;
}

REGISTER_COMPONENT(ContractDialog)

}  // namespace game
