#include "game/shop/GachaConfirmDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"

namespace game {
namespace {

using PaymentType = GachaConfirmDialog::PurposeType;

std::string TitleKey(const GachaConfirmDialog::Cost& cost) {
    if (cost.purpose == PaymentType::Recovery) return "SQUAD_DIALOG_USECOIN";
    const std::string kind = cost.purpose == PaymentType::Cash   ? "CASH"
                             : cost.purpose == PaymentType::Coin ? "COIN"
                                                                 : std::to_string(cost.itemID);
    return "GACHA_BUY_" + kind + (cost.CanPay() ? "_ACTIVE" : "_UNACTIVE");
}

}  // namespace

engine::Task<bool> GachaConfirmDialog::Ask(Cost cost) {
    const bool canOnlyClose = cost.purpose == PaymentType::Ticket && !cost.CanPay();
    auto dialog = Make<GachaConfirmDialog>(canOnlyClose ? Buttons::Close : Buttons::Selection);
    dialog->SetDialogInfo(cost);
    co_return co_await dialog->ButtonDialog::Ask();
}

void GachaConfirmDialog::SetDialogInfo(const Cost& cost) {
    Title->SetText(TextManager::Instance().GetString(TitleKey(cost)));
    NowNum->SetText(Utility::Separate(cost.held));
    NextNum->SetText(Utility::Separate(cost.left));
    Icon->Show(cost.purpose == PaymentType::Ticket ? cost.itemID
               : cost.purpose == PaymentType::Cash ? CostIcon::Cash
                                                   : CostIcon::Coins);
}

REGISTER_COMPONENT(GachaConfirmDialog)

}  // namespace game
