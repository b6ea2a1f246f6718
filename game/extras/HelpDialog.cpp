#include "game/extras/HelpDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<HelpDialog> HelpDialog::Generate(EndedDelegate onEnded, SelectedDelegate onSelected) {
    auto dialog = Dialog::Generate<HelpDialog>(PrefabPath);
    if (!dialog) return nullptr;
    dialog->SetupBase(std::nullopt, std::move(onEnded), std::move(onSelected));
    dialog->SetupButtonClose();
    return dialog;
}

REGISTER_COMPONENT(HelpDialog)

}  // namespace game
