/*
 * Computes selling prices and runs the dialogs around a sale. Open shows the footballers and their
 * price, and the OK button runs SellIfConfirmed. Without a warning, that method sells while the
 * dialog is still open. With one, it only records the player's answer in isWarningConfirmed, and
 * Open makes the sale after the dialog has closed. The other dialog shows the cash before and
 * after.
 */
#include "game/footballers/roster/SellFootballerDialogs.h"

#include "engine/core/Register.h"
#include "game/core/Utility.h"
#include "game/footballers/WarningConfirmDialog.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {

// The level adds a fixed amount to the base price of the rarity: at level 30, this is 30 * 10 =
// 300 cash.
int SellFootballerInformation::GetSellPrice(const UserFootballer& footballer) {
    const int rarity = footballer.GetFootballerMaster().RarityId;
    return FootballerRarityDatabase::Get(rarity).BaseSellingPrice + footballer.level * SellConstantValue;
}

engine::Routine SellFootballerConfirmDialog::Open(Footballers footballers, int price, Sale sell) {
    auto dialog = Make<SellFootballerConfirmDialog>(Buttons::Selection);
    dialog->SetSize(960, 622);
    dialog->SellingPriceText->SetText(Utility::Separate(price));
    dialog->SetButtonText(ButtonAreaType::OK, "ROSTER_TAB_SELL");
    dialog->SetWorkOnOK([=] { return dialog->SellIfConfirmed(footballers, sell); });
    dialog->StartRoutine(dialog->GridList->ShowFootballers(footballers));
    co_await dialog->ShowUntilAnswered();
    // The flag is only set on the path where SellIfConfirmed hasn't called `sell` itself, so one
    // confirmation doesn't sell twice.
    if (dialog->isWarningConfirmed) co_await sell();
}

// Sells the footballers, unless any of them are valuable. In that case, the player must confirm the sale
// again, and the dialog closes.
engine::Routine SellFootballerConfirmDialog::SellIfConfirmed(Footballers footballers, Sale sell) {
    if (footballers.empty()) co_return;
    constexpr int minLimitBreaks = 2;
    const std::string warnings = WarningConfirmDialog::CheckMaterialWarning(footballers, minLimitBreaks);
    if (warnings.empty()) {
        const bool isSold = co_await sell();
        if (isSold) RequestEnd(ButtonAreaType::OK);
        co_return;
    }
    // If the player declines, the flag stays false and no end is requested, so nothing is sold.
    isWarningConfirmed = co_await WarningConfirmDialog::Confirm("ROSTER_WARNING_MATERIAL_FOOTBALLER",
                                                                warnings, "ROSTER_SELL_FOOTBALLER_CONFIRM");
    if (isWarningConfirmed) RequestEnd(ButtonAreaType::OK);
}

engine::Routine SellFootballerDecisionDialog::Open(int oldCash, int newCash) {
    auto dialog = Make<SellFootballerDecisionDialog>(Buttons::OK);
    dialog->NowGamePointText->SetText(Utility::Separate(oldCash));
    dialog->ChangedGamePointText->SetText(Utility::Separate(newCash));
    co_await dialog->ShowUntilAnswered();
}

REGISTER_COMPONENT(SellFootballerConfirmDialog)
REGISTER_COMPONENT(SellFootballerDecisionDialog)

}  // namespace game
