/*
 * Builds the input dialog with an empty button set and hands both callbacks to Make. The selection
 * callback can read the entered texts through the dialog's getters.
 */
#include "game/settings/pages/ContactUsInputDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<ContactUsInputDialog> ContactUsInputDialog::Generate(EndedDelegate onEnded,
                                                                 SelectedDelegate onSelected) {
    return Make<ContactUsInputDialog>(Buttons::None, std::move(onEnded), std::move(onSelected));
}

REGISTER_COMPONENT(ContactUsInputDialog)

}  // namespace game
