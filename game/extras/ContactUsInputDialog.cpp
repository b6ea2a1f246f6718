/*
 * Creates the contact dialog from its prefab with a fixed size type and hands both of the caller's
 * callbacks to the base setup.
 */
#include "game/extras/ContactUsInputDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<ContactUsInputDialog> ContactUsInputDialog::Generate(EndedDelegate onEnded,
                                                                 SelectedDelegate onSelected) {
    auto dialog = Dialog::Generate<ContactUsInputDialog>(PrefabPath);
    dialog->SetupBase(SizeType::CommonMidium, std::move(onEnded), std::move(onSelected));
    return dialog;
}

REGISTER_COMPONENT(ContactUsInputDialog)

}  // namespace game
