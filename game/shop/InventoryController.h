#pragma once
#include "engine/ui/Text.h"
#include "game/cards/lists/TotalViewSet.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Sells places on the roster for coins.
struct InventoryController {
    static bool AddInventoryCheck();  // there are coins enough

    // How many footballers there are of how many, with a button that sells more places.
    static void InventoryAddActionSetup(engine::Ptr<TotalViewSet> totalView);

    // Asks, and asks again before the coins go; short of coins it leads to where they are sold.
    static engine::Routine Extend();
};

// The places and the coins before and after.
class InventoryDialog : public ButtonDialog {
public:
    struct Change {
        int now = 0, next = 0;
    };
    static engine::Answer<bool> Confirm(Change coins, Change places);

private:
    engine::Ptr<engine::Text> NowCoinNum, NextCoinNum, NowInventoryNum, NextInventoryNum;

    BOOST_DESCRIBE_CLASS(InventoryDialog, (ButtonDialog), (), (),
                         (NowCoinNum, NextCoinNum, NowInventoryNum, NextInventoryNum))
};

}  // namespace game
