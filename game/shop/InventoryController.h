#pragma once
#include "engine/ui/Text.h"
#include "game/cards/lists/TotalViewSet.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Sells additional roster slots for coins.
struct InventoryController {
    static bool AddInventoryCheck();  // returns true if the player has enough coins for more roster slots

    // Sets up `totalView` to display the current and the maximum number of footballers, and a button that
    // buys more roster slots.
    static void InventoryAddActionSetup(engine::Ptr<TotalViewSet> totalView);

    // Buys roster slots after two confirmations. If the player doesn't have enough coins, offers to open the
    // coin shop.
    static engine::Routine BuyRosterSlots();
};

// Asks whether to buy more roster slots. Displays the number of coins and slots before and after the
// purchase.
class InventoryDialog : public ButtonDialog {
public:
    struct Change {
        int now = 0, next = 0;  // number of coins or slots before and after the purchase
    };
    static engine::Task<bool> Confirm(Change coins, Change slots);

private:
    engine::Ptr<engine::Text> NowCoinNum, NextCoinNum, NowInventoryNum, NextInventoryNum;

    BOOST_DESCRIBE_CLASS(InventoryDialog, (ButtonDialog), (), (),
                         (NowCoinNum, NextCoinNum, NowInventoryNum, NextInventoryNum))
};

}  // namespace game
