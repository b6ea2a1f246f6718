#pragma once
#include <map>
#include <string>

#include "game/core/Singleton.h"
#include "game/net/ShopMessages.h"
#include "game/shop/PlatformStore.h"

namespace game {

// Sells coins for real money. First the platform's store takes the payment, then the game server credits the
// coins in exchange for the store's receipt, and finally the purchase is confirmed to the store. If this
// process is interrupted, the next restore submits the receipt again. Purchases continue even if the player
// leaves the screen on which they were started.
class PurchaserManager : public Singleton<PurchaserManager> {
public:
    // Submits the receipts of purchases that were paid for but not credited. Initializes the store first if
    // necessary. Returns before the game server has replied.
    engine::Routine RestoreIfneeded();
    bool IsBusyRestoreProcess() const { return sending.IsRunning(); }

    // Handles a purchase from payment to credited coins. Informs the player if it fails.
    engine::RoutineHandle BuyProductID(int premiumItemID);

    // Informs the player about restored coins, and about receipts that the game server has refused. Each
    // message is displayed only once.
    engine::Routine ShowNotifyRestoreDialog();

    static double GetTimeOut();  // timeout for replies from the store, in seconds

    List<PremiumItems> PurchaseItemList;  // coin packs, in the server's order
    // Requests new coin packs if the campaign of the current ones has ended. Returns false if the request
    // fails.
    engine::Task<bool> RenewPacks(bool isAskedFor);
    std::string LocalizedPrice(int premiumItemID) const;  // empty if the store doesn't sell the pack

private:
    engine::Routine Initialize();
    engine::Routine OpenStore();
    engine::Task<bool> GetAndSetPremiumItemsFromAPI(bool isAskedFor);
    engine::Routine Buy(int premiumItemID);
    std::string StoreIdOf(int premiumItemID) const;
    std::string PackOf(std::string_view storeID) const;
    engine::Routine RunPurchaseAtGooglePlay(List<PlatformStore::Purchase> purchases, bool isPlayerWaiting);
    engine::Routine TellRefusals();

    std::string campaignEnd;
    bool isInitialized = false;
    engine::RoutineHandle initializing, sending;
    bool isSent = false;  // the game server has replied to all receipts
    bool IsNotifyRestored = false;
    std::map<std::string, std::string> untoldRefusals;  // text keys of the reasons, by order number

    BOOST_DESCRIBE_CLASS(PurchaserManager, (Singleton<PurchaserManager>), (), (), ())
};

}  // namespace game
