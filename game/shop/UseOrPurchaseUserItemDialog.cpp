#include "game/shop/UseOrPurchaseUserItemDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/region/MasterRegionConfigDatabase.h"
#include "game/net/club/UserDataManager.h"
#include "game/settings/pages/LegalDialogs.h"
#include "game/shop/BuyCoinListItem.h"
#include "game/shop/PurchaserManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

engine::Ptr<UseOrPurchaseUserItemDialog> UseOrPurchaseUserItemDialog::GenerateForBuyCoin() {
    auto dialog = Make<UseOrPurchaseUserItemDialog>(Buttons::Close);
    const MasterRegionConfigMaster region =
        MasterRegionConfigDatabase::Get(GameManager::Instance()->RegionID);
    dialog->FundButton->SetActive(region.ChargedLaw1 == 1);
    dialog->ComacialButton->SetActive(region.ChargedLaw2 == 1);
    return dialog;
}

engine::Routine UseOrPurchaseUserItemDialog::OnRegisted() {
    co_await ButtonDialog::OnRegisted();
    LoadingScope loading;
    auto purchaser = PurchaserManager::Instance();
    co_await purchaser->RestoreIfneeded();
    co_await purchaser->RefreshPacks(false);
    co_await engine::Until([purchaser, end = engine::Time::Now() + PurchaserManager::GetTimeOut()] {
        return !purchaser->IsBusyRestoreProcess() || engine::Time::Now() > end;
    });
    co_await UpdateCoinList();
}

engine::Routine UseOrPurchaseUserItemDialog::OnAfterProcessOpen() {
    return PurchaserManager::Instance()->ShowNotifyRestoreDialog();
}

engine::Routine UseOrPurchaseUserItemDialog::UpdateCoinList() {
    auto purchaser = PurchaserManager::Instance();
    CoinNumber->SetText(Utility::Separate(UserDataManager::Instance()->GetCoinNum()));
    const std::size_t previousCount = packs.size();
    packs = Empty;
    for (const auto& item : purchaser->PurchaseItemList)
        if (!purchaser->LocalizedPrice(item->id).empty()) packs.push_back(item);
    if (previousCount && previousCount == packs.size()) {
        CoinItemList->Rebind();
        co_return;
    }
    engine::Action<int> buy(this, &UseOrPurchaseUserItemDialog::OnClickPremiumItem);
    engine::Action<int, ObjectPtr> bind(this, [this, buy](int index, ObjectPtr row) {
        row->Get<BuyCoinListItem>()->SetupItem(*packs[static_cast<std::size_t>(index)], buy);
    });
    co_await CoinItemList->Show("UI/Shop/Prefabs/BuyCoinRow", {ListSetBase::ListNodeType::FriendList},
                                packs.size(), bind);
    CoinItemList->GetNothingText()->SetText(TextOf("COIN_PACK_NOTHING"));
}

void UseOrPurchaseUserItemDialog::OnClickPremiumItem(int premiumItemID) {
    RunIfIdle(StartPurchasePremiumItem(premiumItemID));
}

engine::Routine UseOrPurchaseUserItemDialog::StartPurchasePremiumItem(int premiumItemID) {
    if (!ThePlatformStore().IsNetworkConnection()) {
        co_await CommonDialog::ShowMessage(TextOf("SHOP_NETWOEK_CONNECT_ERROR"));
        co_return;
    }
    // If the coin packs have changed since they were displayed, display the new ones instead of buying,
    // because the selected pack may have a different price now.
    auto purchaser = PurchaserManager::Instance();
    const List<PremiumItems> displayedPacks = packs;
    if (!co_await purchaser->RefreshPacks(true)) co_return;
    co_await UpdateCoinList();
    if (!std::ranges::equal(packs, displayedPacks,
                            [](const auto& pack, const auto& displayed) { return *pack == *displayed; }))
        co_return;
    co_await engine::WhenEnded(purchaser->BuyProductID(premiumItemID));
    co_await UpdateCoinList();
}

void UseOrPurchaseUserItemDialog::OnClickFundButton() {
    CommonWebDialog::Generate(nullptr, CommonWebDialog::PageType::CHARGED_LAW_1,
                              TextOf("PAYMENT_BUY_FUND_SETTLEMENT"))
        ->RequestBegin();
}

void UseOrPurchaseUserItemDialog::OnClickComacialButton() {
    CommonWebDialog::Generate(nullptr, CommonWebDialog::PageType::CHARGED_LAW_2,
                              TextOf("PAYMENT_BUY_SPECIFIC_COMMERCIAL_TRANSACTIONS"))
        ->RequestBegin();
}

REGISTER_COMPONENT(UseOrPurchaseUserItemDialog)

}  // namespace game
