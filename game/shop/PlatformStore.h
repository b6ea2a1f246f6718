#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "game/net/DataBasis.h"

namespace game {

// Interface to the platform's store, where players pay with real money. The store keeps each purchase until
// the game has confirmed it, even if the program is closed. Callbacks may be called in any later frame, or
// never.
class PlatformStore {
public:
    struct Product {
        std::string id;       // ID used by the game
        std::string storeId;  // ID used by the store
    };
    struct Purchase : DataBasis {
        Text order, product;      // order number, and the store's ID of the product
        Text receipt, signature;  // proof of purchase for the game server

        RECORD(Purchase, order, product, receipt, signature)
    };
    struct Outcome {
        std::shared_ptr<Purchase> purchase;  // null if nothing was purchased
        bool isCancelled = false;
        std::string error;
    };

    virtual ~PlatformStore() = default;
    virtual bool IsNetworkConnection() = 0;
    virtual void InitializePurchasing(std::vector<Product> products, engine::Action<bool> answer) = 0;

    // These functions require a successful call to InitializePurchasing.
    virtual std::string PriceOf(const std::string& id) = 0;  // formatted price; empty if not on sale
    virtual void Buy(const std::string& id, const std::string& developerPayload,
                     engine::Action<Outcome> answer) = 0;
    virtual List<Purchase> GetPendingProducts() = 0;
    virtual void ConfirmPendingPurchase(const Purchase& purchase) = 0;
};

// Returns the platform's store. Desktop platforms don't have one, so this is a simulated store, which is
// configured in the deployment settings:
// - "storeProducts": the price of each product.
// - "storePurchase": the result of a purchase: "success", "late", "cancelled" or "offline"; "closed" for a
//   store that can't be opened; any other value for an error.
// - "storeKey": the key for signing receipts.
PlatformStore& ThePlatformStore();

}  // namespace game
