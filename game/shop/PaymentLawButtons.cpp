#include "game/shop/PaymentLawButtons.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/region/MasterRegionConfigDatabase.h"
#include "game/settings/pages/LegalDialogs.h"
#include "game/ui/screens/GameManager.h"

namespace game {

void PaymentLawButtons::OnCreated() {
    const MasterRegionConfigMaster region =
        MasterRegionConfigDatabase::Get(GameManager::Instance()->RegionID);
    FundButton->SetActive(region.ChargedLaw1 == 1);
    ComacialButton->SetActive(region.ChargedLaw2 == 1);
}

void PaymentLawButtons::OnClickFundButton() {
    CommonWebDialog::Generate(nullptr, CommonWebDialog::PageType::CHARGED_LAW_1,
                              TextOf("PAYMENT_BUY_FUND_SETTLEMENT"))
        ->RequestBegin();
}

void PaymentLawButtons::OnClickComacialButton() {
    CommonWebDialog::Generate(nullptr, CommonWebDialog::PageType::CHARGED_LAW_2,
                              TextOf("PAYMENT_BUY_SPECIFIC_COMMERCIAL_TRANSACTIONS"))
        ->RequestBegin();
}

REGISTER_COMPONENT(PaymentLawButtons)

}  // namespace game
