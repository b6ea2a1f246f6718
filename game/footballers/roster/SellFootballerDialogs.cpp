#include "game/footballers/roster/SellFootballerDialogs.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Utility.h"
#include "game/footballers/WarningConfirmDialog.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {

int SellFootballerInformation::GetSellPrice(const UserFootballer& footballer) {
    return FootballerRarityDatabase::Get(footballer.GetFootballerMaster().RarityId).BaseSellingPrice +
           footballer.level * SellConstantValue;
}

engine::Task<bool> SellFootballerConfirmDialog::Confirm(Footballers footballers, int price) {
    auto dialog = Make<SellFootballerConfirmDialog>(Buttons::Selection);
    dialog->SetSize(960, 622);
    std::ranges::stable_sort(footballers, {}, [](const auto& one) {
        return one->GetTotalPower(FootballerGridPositionType::None);
    });
    dialog->SellingPriceText->SetText(Utility::Separate(price));
    dialog->SetButtonText(ButtonAreaType::OK, "ROSTER_TAB_SELL");
    dialog->SetWorkOnOK([dialog, footballers] { return dialog->Check(footballers); });
    dialog->StartRoutine(dialog->GridList->ShowFootballers(footballers));
    co_return co_await dialog->Ask();
}

engine::Routine SellFootballerConfirmDialog::Check(Footballers footballers) {
    const std::string warnings = WarningConfirmDialog::CheckMaterialWarning(footballers, 2);
    bool isConfirmed = true;
    if (!warnings.empty())
        isConfirmed = co_await WarningConfirmDialog::Confirm("ROSTER_WARNING_MATERIAL_FOOTBALLER", warnings,
                                                             "ROSTER_SELL_FOOTBALLER_CONFIRM");
    if (isConfirmed) RequestEnd(ButtonAreaType::OK);
}

engine::Routine SellFootballerDecisionDialog::Open(int before, int after) {
    auto dialog = Make<SellFootballerDecisionDialog>(Buttons::OK);
    dialog->NowGamePointText->SetText(Utility::Separate(before));
    dialog->ChangedGamePointText->SetText(Utility::Separate(after));
    co_await dialog->Show();
}

REGISTER_COMPONENT(SellFootballerConfirmDialog)
REGISTER_COMPONENT(SellFootballerDecisionDialog)

}  // namespace game
