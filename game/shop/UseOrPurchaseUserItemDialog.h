#pragma once
#include "game/net/ShopRecords.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

// The coin shop: displays the player's coins, and sells packs of coins for real money. While the dialog
// opens, it restores earlier purchases that were paid for but never credited.
class UseOrPurchaseUserItemDialog : public ButtonDialog {
public:
    static engine::Ptr<UseOrPurchaseUserItemDialog> GenerateForBuyCoin();

protected:
    engine::Routine OnAfterProcessOpen() override;

private:
    engine::Routine SetupCoinList();
    engine::Routine WaitForCoinList();
    engine::Routine UpdateCoinList();
    void OnClickPremiumItem(int premiumItemID);
    engine::Routine StartPurchasePremiumItem(int premiumItemID);

    engine::Ptr<RowListSetPool> CoinItemList;
    engine::Ptr<engine::Text> CoinNumber;

    List<PremiumItems> packs;  // coin packs that are available in the platform's store
    engine::RoutineHandle listSetup;

    BOOST_DESCRIBE_CLASS(UseOrPurchaseUserItemDialog, (ButtonDialog), (), (), (CoinItemList, CoinNumber))
};

}  // namespace game
