#pragma once
#include <map>
#include <string>

#include "game/core/Singleton.h"
#include "game/net/ShopMessages.h"
#include "game/shop/PlatformStore.h"

namespace game {

// Coins for money. The platform's store sells them, the game server credits them for the store's receipt, and
// only then is the purchase confirmed to the store: whatever dies in between, the next restore hands the
// receipt in again. All of it outlives the screens that ask for it.
class PurchaserManager : public Singleton<PurchaserManager> {
public:
    // Hands in what was paid for, but not received; opens the store for that when need be. Ends before the
    // game server has answered.
    engine::Routine RestoreIfneeded();
    bool IsBusyRestoreProcess() const { return sending.IsRunning(); }

    // From the store to the credited coins. Tells the player when it didn't work.
    engine::RoutineHandle BuyProductID(int premiumItemID);

    // Once after coins have arrived, and once for a receipt that the game server has refused.
    engine::Routine ShowNotifyRestoreDialog();

    static double GetTimeOut();  // for how many seconds to wait for the store

    List<PremiumItems> PurchaseItemList;                  // the packs of coins, in the server's order
    engine::Answer<bool> RenewPacks(bool isAskedFor);     // once the campaign has ended that fills them
    std::string LocalizedPrice(int premiumItemID) const;  // empty when the store doesn't sell it

private:
    engine::Routine Initialize();
    engine::Routine OpenStore();
    engine::Answer<bool> GetAndSetPremiumItemsFromAPI(bool isAskedFor);
    engine::Routine Buy(int premiumItemID);
    std::string StoreIdOf(int premiumItemID) const;
    std::string PackOf(std::string_view storeID) const;
    engine::Routine RunPurchaseAtGooglePlay(List<PlatformStore::Purchase> purchases, bool isPlayerWaiting);
    engine::Routine TellRefusals();

    std::string campaignEnd;
    bool isInitialized = false;
    engine::RoutineHandle initializing, sending;
    bool isSent = false;  // the game server has answered for all receipts
    bool IsNotifyRestored = false;
    std::map<std::string, std::string> untoldRefusals;  // by purchase: why, as a text key

    BOOST_DESCRIBE_CLASS(PurchaserManager, (Singleton<PurchaserManager>), (), (), ())
};

}  // namespace game
