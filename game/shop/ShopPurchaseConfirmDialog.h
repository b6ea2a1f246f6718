#pragma once
#include "engine/ui/Button.h"
#include "game/shop/ShopListItem.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks the player how many units of a shop offer to buy, and buys them. The dialog stays open until a
// purchase succeeds or the player cancels. Players who don't have enough coins can buy some here.
class ShopPurchaseConfirmDialog : public ButtonDialog {
public:
    // Returns the shop categories with the updated stock. If nothing was bought, HasValue() is false.
    static engine::Task<List<ShopCategoryListData>> Buy(ShopItemListData offer, bool isEventOffer = false);

    static constexpr int MaxLimitCount = 99;  // maximum units per purchase if the stock is unlimited
    static int GetMaxPurchaseCount(const ShopItemListData& offer);

    void OnClickCountButton(int addedUnits);  // negative to reduce the number of units

private:
    void ShowOffer(const ShopItemListData& newOffer, bool isEventOffer);
    void SetPurchaseUI();
    void ShowBalance();
    engine::Routine RequestBuyShopItemAPI();
    engine::Routine RequestCoinPurchaseConfirmDialog();

    engine::Ptr<ShopListItem> ListItem;
    engine::Ptr<engine::Text> PurchaseCountText, CostText, UserCoinLabel, UserCoinText;
    engine::Ptr<engine::Button> AddButton, SubButton, ManyAddButton, ManySubButton;
    std::vector<engine::Ptr<CostIcon>> CurrencyImages;

    ShopItemListData offer;
    int PurchaseCount = 1;
    List<ShopCategoryListData> updatedCategories;

    BOOST_DESCRIBE_CLASS(ShopPurchaseConfirmDialog, (ButtonDialog), (OnClickCountButton), (),
                         (ListItem, PurchaseCountText, CostText, UserCoinLabel, UserCoinText, AddButton,
                          SubButton, ManyAddButton, ManySubButton, CurrencyImages))
};

}  // namespace game
