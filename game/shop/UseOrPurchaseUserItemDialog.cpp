#include "game/shop/UseOrPurchaseUserItemDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/BuyCoinListItem.h"
#include "game/shop/PurchaserManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/Loading.h"

namespace game {

engine::Ptr<UseOrPurchaseUserItemDialog> UseOrPurchaseUserItemDialog::GenerateForBuyCoin() {
    auto dialog = Make<UseOrPurchaseUserItemDialog>(Buttons::Close);
    dialog->CoinNumber->SetText(std::to_string(UserDataManager::Instance()->GetCoinNum()));
    dialog->listSetup = dialog->StartRoutine(dialog->SetupCoinList());
    return dialog;
}

// Restores earlier purchases, then lists the coin packs.
engine::Routine UseOrPurchaseUserItemDialog::SetupCoinList() {
    LoadingScope loading;
    auto purchaser = PurchaserManager::Instance();
    co_await purchaser->RestoreIfneeded();
    constexpr bool showsError = false;
    co_await purchaser->RefreshPacks(showsError);
    co_await PurchaserManager::UntilTimeOut([purchaser] { return !purchaser->IsBusyRestoreProcess(); });
    co_await UpdateCoinList();
}

// If the coin packs aren't listed yet, shows the loading indicator in front of the open dialog.
engine::Routine UseOrPurchaseUserItemDialog::OnAfterProcessOpen() {
    co_await RunWorkUnderMask(WaitForCoinList());
    co_await PurchaserManager::Instance()->ShowNotifyRestoreDialog();
}

engine::Routine UseOrPurchaseUserItemDialog::WaitForCoinList() { co_await listSetup; }

// Displays the player's coins and the coin packs for sale.
engine::Routine UseOrPurchaseUserItemDialog::UpdateCoinList() {
    auto purchaser = PurchaserManager::Instance();
    CoinNumber->SetText(std::to_string(UserDataManager::Instance()->GetCoinNum()));
    CoinItemList->Object()->SetActive(true);

    const std::size_t previousCount = packs.size();
    packs = Empty;
    // Don't sell coins while the game server still processes the receipts for earlier purchases.
    const bool canSell = !purchaser->IsBusyRestoreProcess();
    for (const auto& pack : purchaser->PurchaseItemList) {
        const bool isForSale = canSell && !purchaser->LocalizedPrice(pack->id).empty();
        const bool isDuplicate = FindPack(pack->id) != nullptr;
        if (isForSale && !isDuplicate) packs.push_back(pack);
    }

    const bool canKeepRows = previousCount > 0 && previousCount == packs.size();
    if (canKeepRows) {
        CoinItemList->Rebind();
        co_return;
    }

    ListSetBase::UpdateNode showPack(this, [this](int index, ObjectPtr row) {
        const PremiumItems& pack = *packs[static_cast<std::size_t>(index)];
        row->Get<BuyCoinListItem>()->SetupItem(pack,
                                               {this, &UseOrPurchaseUserItemDialog::OnClickPremiumItem});
    });
    co_await CoinItemList->Show("UI/Shop/Prefabs/BuyCoinRow",
                                {.type = ListSetBase::ListNodeType::FriendList, .isAnimation = false},
                                packs.size(), showPack);
    CoinItemList->GetNothingText()->SetText(TextOf("COIN_PACK_NOTHING"));
}

// Returns a pack from the displayed list, or null if the list doesn't contain it.
std::shared_ptr<PremiumItems> UseOrPurchaseUserItemDialog::FindPack(int premiumItemID) const {
    const auto found = std::ranges::find(packs, premiumItemID, &PremiumItems::id);
    return found == packs.end() ? nullptr : *found;
}

void UseOrPurchaseUserItemDialog::OnClickPremiumItem(int premiumItemID) {
    RunIfIdle(StartPurchasePremiumItem(premiumItemID));
}

// Buys a coin pack in the platform's store.
engine::Routine UseOrPurchaseUserItemDialog::StartPurchasePremiumItem(int premiumItemID) {
    if (!ThePlatformStore().IsNetworkConnection()) {
        co_await CommonDialog::ShowMessage(TextOf("SHOP_NETWOEK_CONNECT_ERROR"));
        co_return;
    }

    // If the selected pack has changed since it was displayed, don't buy it, because it may have a different
    // price now. The dialog already displays the new packs behind the message.
    auto purchaser = PurchaserManager::Instance();
    const std::shared_ptr<PremiumItems> displayedPack = FindPack(premiumItemID);
    constexpr bool showsError = true;
    if (!co_await purchaser->RefreshPacks(showsError)) co_return;
    co_await UpdateCoinList();
    const std::shared_ptr<PremiumItems> pack = FindPack(premiumItemID);
    const bool isUnchanged = displayedPack && pack && *pack == *displayedPack;
    if (!isUnchanged) {
        co_await CommonDialog::ShowMessage(TextOf("SHOP_ITEM_OVER_EXPIRATION"));
        co_return;
    }

    co_await engine::WhenEnded(purchaser->BuyProductID(premiumItemID));
    co_await UpdateCoinList();
}

REGISTER_COMPONENT(UseOrPurchaseUserItemDialog)

}  // namespace game
