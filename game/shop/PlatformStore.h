#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "game/net/DataBasis.h"

namespace game {

// What the game asks of the platform's store, which sells for money. It keeps every purchase until the game
// confirms it, beyond the end of the program too. Answers may come in any later frame, or never.
class PlatformStore {
public:
    struct Product {
        std::string id;       // the game's own
        std::string storeId;  // the store's
    };
    struct Purchase : DataBasis {
        Text order, product;      // the number of the purchase, and the store's product
        Text receipt, signature;  // what the game server gets to see

        RECORD(Purchase, order, product, receipt, signature)
    };
    struct Outcome {
        std::shared_ptr<Purchase> purchase;  // null: nothing was bought
        bool isCancelled = false;
        std::string error;
    };

    virtual ~PlatformStore() = default;
    virtual bool IsNetworkConnection() = 0;
    virtual void InitializePurchasing(std::vector<Product> products, engine::Action<bool> answer) = 0;

    // Once it is open.
    virtual std::string PriceOf(const std::string& id) = 0;  // as it is shown; empty when it isn't for sale
    virtual void Buy(const std::string& id, const std::string& developerPayload,
                     engine::Action<Outcome> answer) = 0;
    virtual List<Purchase> GetPendingProducts() = 0;
    virtual void ConfirmPendingPurchase(const Purchase& purchase) = 0;
};

// This device's. There is no such store here, so it is a stand-in. Deployment settings say what it sells
// ("storeProducts", prices by product), how a purchase ends ("storePurchase": "success", "late", "cancelled",
// "offline", "closed" for a store that doesn't open; anything else fails), and by which key it signs
// ("storeKey").
PlatformStore& ThePlatformStore();

}  // namespace game
