#include "game/shop/UseOrPurchaseUserItemDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<UseOrPurchaseUserItemDialog> UseOrPurchaseUserItemDialog::GenerateForBuyCoin(
    EndedDelegate onEnded, SelectedDelegate onSelected) {
    return Make<UseOrPurchaseUserItemDialog>(Buttons::Close, std::move(onEnded), std::move(onSelected));
}

REGISTER_COMPONENT(UseOrPurchaseUserItemDialog)

}  // namespace game
