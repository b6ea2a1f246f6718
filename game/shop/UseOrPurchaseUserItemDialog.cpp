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
namespace {

// Returns null if the list doesn't contain the pack.
std::shared_ptr<PremiumItems> FindPack(const List<PremiumItems>& packs, int premiumItemID) {
    const auto found = std::ranges::find(packs, premiumItemID, &PremiumItems::id);
    return found == packs.end() ? nullptr : *found;
}

// Returns the coin packs that the player can buy now. Lists each pack only once.
List<PremiumItems> PacksForSale() {
    List<PremiumItems> packs = Empty;
    auto purchaser = PurchaserManager::Instance();
    // Don't sell coins while the game server still processes the receipts for earlier purchases.
    if (purchaser->IsBusyRestoreProcess()) return packs;

    for (const auto& pack : purchaser->PurchaseItemList) {
        const bool isInStore = !purchaser->LocalizedPrice(pack->id).empty();
        if (isInStore && !FindPack(packs, pack->id)) packs.push_back(pack);
    }
    return packs;
}

}  // namespace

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
    CoinNumber->SetText(std::to_string(UserDataManager::Instance()->GetCoinNum()));
    CoinItemList->Object()->SetActive(true);

    const std::size_t previousCount = packs.size();
    packs = PacksForSale();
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
    const std::shared_ptr<PremiumItems> displayedPack = FindPack(packs, premiumItemID);
    constexpr bool showsError = true;
    if (!co_await purchaser->RefreshPacks(showsError)) co_return;
    co_await UpdateCoinList();
    const std::shared_ptr<PremiumItems> pack = FindPack(packs, premiumItemID);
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
