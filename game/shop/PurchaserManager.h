#pragma once
#include <set>
#include <string>

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/core/Singleton.h"
#include "game/net/ShopMessages.h"
#include "game/shop/PlatformStore.h"

namespace game {

// Sells coins for real money. A purchase has three steps: the platform's store takes the payment, the game
// server credits the coins in exchange for the store's receipt, and the client confirms the purchase to the
// store. If a purchase is interrupted, the next call to RestoreIfneeded submits the receipt again. Purchases
// continue even if the player leaves the screen where they were started.
class PurchaserManager : public Singleton<PurchaserManager> {
public:
    // Submits the receipts for purchases that were paid for but not credited yet. Initializes the store first
    // if necessary. Doesn't wait for the game server's replies.
    engine::Routine RestoreIfneeded();
    bool IsBusyRestoreProcess() const { return sending.IsRunning(); }

    // Buys a coin pack. The returned routine runs until the coins are credited or the purchase has failed.
    engine::RoutineHandle BuyProductID(int premiumItemID);

    // Tells the player about restored purchases, and about receipts that the game server refused.
    engine::Routine ShowNotifyRestoreDialog();

    static double GetTimeOut();  // how long to wait for replies from the platform's store, in seconds
    // `co_await UntilTimeOut(condition)` waits until the condition is true, but no longer than GetTimeOut().
    template <class Condition>
    static auto UntilTimeOut(Condition condition) {
        return engine::Until([condition, end = engine::Time::Now() + GetTimeOut()] {
            return condition() || engine::Time::Now() > end;
        });
    }

    List<PremiumItems> PurchaseItemList;  // coin packs, in the game server's order
    // Updates PurchaseItemList if the current sales campaign has ended. Returns false if the request fails.
    // Displays the error only if `showsError` is true.
    engine::Task<bool> RefreshPacks(bool showsError);
    std::string LocalizedPrice(int premiumItemID) const;  // empty if the store doesn't sell the pack

private:
    engine::Routine Initialize();
    engine::Routine OpenStore();
    engine::Task<bool> GetAndSetPremiumItemsFromAPI(bool showsError);
    engine::Routine Buy(int premiumItemID);
    engine::Task<std::shared_ptr<PlatformStore::Purchase>> BuyInStore(int premiumItemID);
    void ReportPaymentFailure(int premiumItemID, const PlatformStore::Outcome& outcome) const;
    // Convert between the game's ID and the store's ID of a coin pack. Return an empty string if there is no
    // such pack.
    std::string StoreIdOf(int premiumItemID) const;
    std::string PackIdOf(std::string_view storeID) const;
    engine::Routine RunPurchaseAtGooglePlay(List<PlatformStore::Purchase> purchases, bool isPlayerWaiting);
    void CompletePurchase(const PlatformStore::Purchase& purchase,
                          const MessageShopPurchaseAtGooglePlay::MessageReceiveData& reply);
    engine::Routine ReportRefusals();

    std::string campaignEnd;     // server time when the current sales campaign ends; empty if there is none
    bool isInitialized = false;  // true if the platform's store is open
    engine::RoutineHandle initializing;    // opens the platform's store
    engine::RoutineHandle sending;         // submits receipts
    bool areAllReceiptsSubmitted = false;  // true if the server replied to all receipts
    bool IsNotifyRestored = false;         // true if the player must be told that purchases were restored
    // Text keys of the reasons for refused receipts that the player hasn't been told about yet.
    std::set<std::string> unreportedRefusals;

    BOOST_DESCRIBE_CLASS(PurchaserManager, (Singleton<PurchaserManager>), (), (), ())
};

}  // namespace game
