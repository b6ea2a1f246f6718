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

engine::Task<bool> SellFootballerConfirmDialog::Confirm(Footballers footballers, int price) {
    auto dialog = Make<SellFootballerConfirmDialog>(Buttons::Selection);
    dialog->SetSize(960, 622);
    dialog->SellingPriceText->SetText(Utility::Separate(price));
    dialog->SetButtonText(ButtonAreaType::OK, "ROSTER_TAB_SELL");
    dialog->SetWorkOnOK([dialog, footballers] { return dialog->ConfirmWarnings(footballers); });
    dialog->StartRoutine(dialog->GridList->ShowFootballers(footballers));
    co_return co_await dialog->Ask();
}

// Closes the dialog. If any of the footballers are valuable, the player must confirm the sale again first.
engine::Routine SellFootballerConfirmDialog::ConfirmWarnings(Footballers footballers) {
    constexpr int minLimitBreaks = 2;
    const std::string warnings = WarningConfirmDialog::CheckMaterialWarning(footballers, minLimitBreaks);
    bool isConfirmed = true;
    if (!warnings.empty())
        isConfirmed = co_await WarningConfirmDialog::Confirm("ROSTER_WARNING_MATERIAL_FOOTBALLER", warnings,
                                                             "ROSTER_SELL_FOOTBALLER_CONFIRM");
    if (isConfirmed) RequestEnd(ButtonAreaType::OK);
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
