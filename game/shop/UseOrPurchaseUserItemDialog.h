#pragma once
#include "game/net/ShopRecords.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

// The coin shop: the coins held, and the packs that the platform's store sells for money. What was paid for
// earlier and never arrived is handed in first.
class UseOrPurchaseUserItemDialog : public ButtonDialog {
public:
    static engine::Ptr<UseOrPurchaseUserItemDialog> GenerateForBuyCoin();

    void OnClickFundButton();
    void OnClickComacialButton();

protected:
    engine::Routine OnRegisted() override;
    engine::Routine OnAfterProcessOpen() override;

private:
    engine::Routine UpdateCoinList();
    void OnClickPremiumItem(int premiumItemID);
    engine::Routine StartPurchasePremiumItem(int premiumItemID);

    engine::Ptr<RowListSetPool> CoinItemList;
    engine::Ptr<engine::Text> CoinNumber;
    ObjectPtr FundButton, ComacialButton;  // to the pages on the law of payments

    List<PremiumItems> packs;  // those that have a price

    BOOST_DESCRIBE_CLASS(UseOrPurchaseUserItemDialog, (ButtonDialog),
                         (OnClickFundButton, OnClickComacialButton), (),
                         (CoinItemList, CoinNumber, FundButton, ComacialButton))
};

}  // namespace game
