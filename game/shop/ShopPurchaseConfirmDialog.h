#pragma once
#include "engine/ui/Button.h"
#include "game/shop/ShopListItem.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// How many of an offer the player buys. Stays open until a purchase has worked or he gives up: short of
// coins, he can buy some from here.
class ShopPurchaseConfirmDialog : public ButtonDialog {
public:
    // The shop as it is after the purchase; absent when nothing was bought.
    static engine::Answer<List<ShopCategoryListData>> Buy(ShopItemListData offer, bool isOfEvent = false);

    static constexpr int MaxLimitCount = 99;  // of an unlimited offer
    static int GetMaxPurchaseCount(const ShopItemListData& offer);

    void OnClickCountButton(int change);

private:
    void SetPurchaseUI();
    void ShowMoney();
    engine::Routine RequestBuyShopItemAPI();
    engine::Routine RequestCoinPurchaseConfirmDialog();

    engine::Ptr<ShopListItem> ListItem;
    engine::Ptr<engine::Text> PurchaseCountText, CostText, UserCoinLabel, UserCoinText;
    engine::Ptr<engine::Button> AddButton, SubButton, ManyAddButton, ManySubButton;
    std::vector<engine::Ptr<CostIcon>> CurrencyImages;

    ShopItemListData offer;
    int PurchaseCount = 1;
    List<ShopCategoryListData> contents;

    BOOST_DESCRIBE_CLASS(ShopPurchaseConfirmDialog, (ButtonDialog), (OnClickCountButton), (),
                         (ListItem, PurchaseCountText, CostText, UserCoinLabel, UserCoinText, AddButton,
                          SubButton, ManyAddButton, ManySubButton, CurrencyImages))
};

}  // namespace game
