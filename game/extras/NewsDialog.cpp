#include "game/extras/NewsDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<NewsDialog> NewsDialog::Generate(EndedDelegate onEnded, SelectedDelegate onSelected) {
    auto dialog = Dialog::Generate<NewsDialog>(PrefabPath);
    if (!dialog) return nullptr;
    dialog->SetupBase(std::nullopt, std::move(onEnded), std::move(onSelected));
    dialog->SetupButtonClose();
    return dialog;
}

REGISTER_COMPONENT(NewsDialog)

}  // namespace game
