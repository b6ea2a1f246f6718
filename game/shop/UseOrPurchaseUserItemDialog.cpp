#include "game/shop/UseOrPurchaseUserItemDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<UseOrPurchaseUserItemDialog> UseOrPurchaseUserItemDialog::GenerateForBuyCoin(
    EndedDelegate onEnded, SelectedDelegate onSelected) {
    auto dialog = Dialog::Generate<UseOrPurchaseUserItemDialog>(PrefabPath);
    if (!dialog) return nullptr;
    dialog->SetupBase(std::nullopt, std::move(onEnded), std::move(onSelected));
    dialog->SetupButtonClose();
    return dialog;
}

REGISTER_COMPONENT(UseOrPurchaseUserItemDialog)

}  // namespace game
