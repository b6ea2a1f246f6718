#include "game/shop/GachaConfirmDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"

namespace game {
namespace {

using PaymentType = GachaConfirmDialog::PurposeType;

std::string TitleKey(const GachaConfirmDialog::Cost& cost) {
    std::string currency;
    switch (cost.purpose) {
        case PaymentType::Recovery:
            return "SQUAD_DIALOG_USECOIN";
        case PaymentType::Cash:
            currency = "CASH";
            break;
        case PaymentType::Coin:
            currency = "COIN";
            break;
        case PaymentType::Ticket:
            currency = std::to_string(cost.itemID);
            break;
    }
    return "GACHA_BUY_" + currency + (cost.CanPay() ? "_ACTIVE" : "_UNACTIVE");
}

// Returns the item ID that identifies the icon of the currency.
int CurrencyIconID(const GachaConfirmDialog::Cost& cost) {
    if (cost.purpose == PaymentType::Ticket) return cost.itemID;
    return cost.purpose == PaymentType::Cash ? CostIcon::Cash : CostIcon::Coins;
}

}  // namespace

engine::Task<bool> GachaConfirmDialog::Ask(Cost cost) {
    const bool canOnlyClose = cost.purpose == PaymentType::Ticket && !cost.CanPay();
    auto dialog = Make<GachaConfirmDialog>(canOnlyClose ? Buttons::Close : Buttons::Selection);
    dialog->SetDialogInfo(cost);
    co_return co_await dialog->ButtonDialog::Ask();
}

engine::Routine GachaConfirmDialog::OnRegisted() {
    co_await ButtonDialog::OnRegisted();
    co_await engine::Until([this] { return !Icon->IsLoading(); });
}

void GachaConfirmDialog::SetDialogInfo(const Cost& cost) {
    Title->SetText(TextManager::Instance().GetString(TitleKey(cost)));
    NowNum->SetText(Utility::Separate(cost.balance));
    NextNum->SetText(Utility::Separate(cost.balanceAfter));
    Icon->Show(CurrencyIconID(cost));
}

REGISTER_COMPONENT(GachaConfirmDialog)

}  // namespace game
