#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "game/net/DataBasis.h"

namespace game {

// Interface to the platform's store, where players buy coins for real money. The store keeps each purchase
// until the game has confirmed it, even if the program is closed in the meantime. Callbacks are called in a
// later frame, or never.
class PlatformStore {
public:
    struct Product {
        std::string id;       // the game's ID for the coin pack
        std::string storeId;  // the store's ID for the coin pack
        int coins = 0;        // the number of coins in the pack
    };
    struct Purchase : DataBasis {
        Text order;               // the store's order number
        Text product;             // the store's ID for the product
        Text receipt, signature;  // proof of payment for the game server

        RECORD(Purchase, order, product, receipt, signature)
    };
    struct Outcome {
        std::shared_ptr<Purchase> purchase;  // null if nothing was purchased
        bool isCancelled = false;            // true if the player has cancelled the purchase
        std::string error;
    };

    virtual ~PlatformStore() = default;
    virtual bool IsNetworkConnection() = 0;
    // Opens the store for these products. Passes true to `callback` on success.
    virtual void InitializePurchasing(std::vector<Product> products, engine::Action<bool> callback) = 0;

    // The following functions require a successful call to InitializePurchasing. `id` is Product::id.

    // Returns the price with its currency, or an empty string if the store doesn't sell the product.
    virtual std::string PriceOf(const std::string& id) = 0;
    // Opens the store's own dialog, where the player buys the product or cancels. `developerPayload` is a
    // text that the store copies to the receipt.
    virtual void Buy(const std::string& id, const std::string& developerPayload,
                     engine::Action<Outcome> callback) = 0;
    virtual List<Purchase> GetPendingProducts() = 0;  // purchases that the game hasn't confirmed yet
    virtual void ConfirmPendingPurchase(const Purchase& purchase) = 0;
};

// Returns the platform's store. Desktop platforms don't have one, so this is a simulated store. Like real
// stores, it asks for confirmation before each purchase. The deployment settings determine its behaviour:
// - "storeProducts": the price of each product, such as "0.99 €", keyed by the store's ID.
// - "storePurchase": the result of each purchase: "success", "late" (succeeds after the game's timeout), or
//   any other value for an error. With "offline" or "closed", the store can't be opened.
// - "storeKey": the key for signing receipts.
PlatformStore& ThePlatformStore();

}  // namespace game
