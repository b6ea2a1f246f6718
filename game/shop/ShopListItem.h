#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/cards/CostIcon.h"
#include "game/net/ShopRecords.h"
#include "game/shop/ExpirationViewSet.h"

namespace game {

// A row with an offer of the shop or of an event shop: its contents, the remaining stock, the end of the
// sale, and a button with the price. ShopPurchaseConfirmDialog displays the same row without the button.
class ShopListItem : public engine::Component {
public:
    enum class CostType { None, Coin, Cash, Money };

    // `onBuy` is called with the offer's ID. SetItem takes the name and the icon from the master table, and
    // SetEventItem takes them from the offer.
    void SetItem(const ShopItemListData& offer, engine::Action<int> onBuy = nullptr);
    void SetEventItem(const ShopItemListData& offer, engine::Action<int> onBuy);
    void OnClickBuyButton() { onBuy(id); }

    static bool IsStockLimited(const ShopItemListData& offer);
    static bool IsSoldOut(const ShopItemListData& offer);

private:
    void Show(const ShopItemListData& offer, engine::Action<int> newOnBuy, std::string_view nameKey,
              const std::string& newIconPath);
    void ShowEventStock(const ShopItemListData& offer);
    void SetRemainCountText(const ShopItemListData& offer);
    void SetBuyButton(const ShopItemListData& offer);
    void ShowIcon(const std::string& path);

    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    engine::Ptr<engine::Text> Title, Count, Description;
    engine::Ptr<engine::Image> ShopItemIcon;
    ObjectPtr Sale;  // mark of recommended offers
    ObjectPtr StockArea, StockLabel, StockUnLimitLabel;
    engine::Ptr<engine::Text> StockCountText;
    engine::Ptr<game::ExpirationViewSet> ExpirationView;
    ObjectPtr BuyButton;      // for offers priced in coins or cash
    ObjectPtr MoneyButton;    // for offers priced in real money
    ObjectPtr SoldoutButton;  // for offers that are sold out
    engine::Ptr<engine::Text> CostText, MoneyText;
    engine::Ptr<CostIcon> CostImage;
    ObjectPtr ItemCost;  // price of a single unit; displayed if there is no button
    engine::Ptr<engine::Text> ItemCostText;

    int id = 0;  // ID of the offer
    engine::Action<int> onBuy;
    std::string iconPath;
    engine::RoutineHandle iconLoading;

    BOOST_DESCRIBE_CLASS(ShopListItem, (engine::Component), (OnClickBuyButton), (),
                         (Title, Count, Description, ShopItemIcon, Sale, StockArea, StockLabel,
                          StockUnLimitLabel, StockCountText, ExpirationView, BuyButton, MoneyButton,
                          SoldoutButton, CostText, MoneyText, CostImage, ItemCost, ItemCostText, onBuy))
};

}  // namespace game
