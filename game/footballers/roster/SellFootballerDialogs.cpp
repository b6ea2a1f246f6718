#include "game/footballers/roster/SellFootballerDialogs.h"

#include "engine/core/Register.h"
#include "game/core/Utility.h"
#include "game/footballers/WarningConfirmDialog.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {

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
    co_await dialog->Show();
}

// Sells the footballers. If any of them are valuable, the player must confirm the sale again first.
engine::Routine SellFootballerConfirmDialog::SellIfConfirmed(Footballers footballers, Sale sell) {
    if (footballers.empty()) co_return;
    constexpr int minLimitBreaks = 2;
    const std::string warnings = WarningConfirmDialog::CheckMaterialWarning(footballers, minLimitBreaks);
    const bool hasWarnings = !warnings.empty();
    if (hasWarnings) {
        const bool isConfirmed = co_await WarningConfirmDialog::Confirm(
            "ROSTER_WARNING_MATERIAL_FOOTBALLER", warnings, "ROSTER_SELL_FOOTBALLER_CONFIRM");
        if (!isConfirmed) co_return;
    }
    const bool isSold = co_await sell();
    if (isSold || hasWarnings) RequestEnd(ButtonAreaType::OK);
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
