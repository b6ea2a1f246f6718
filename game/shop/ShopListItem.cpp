/*
 * Fills a row with an offer and keeps what a tap needs: the offer's ID and the callback. SetItem
 * and SetEventItem both call Show, which sets the parts they have in common, and then adjust some
 * of them, so their changes must come after that call. Rows are used again for other offers, so
 * Show and its helpers also hide what the new offer doesn't need.
 */
#include "game/shop/ShopListItem.h"

#include "engine/core/Register.h"
#include "game/assets/LoadImage.h"
#include "game/core/TextManager.h"
#include "game/masterdata/item/ShopItemSetDatabase.h"
#include "game/ui/design/TextSetter.h"

namespace game {

bool ShopListItem::IsStockLimited(const ShopItemListData& offer) {
    // -1 stands for unlimited, so a `max_stock` of 0 still counts as a limit.
    constexpr int unlimited = -1;
    return offer.max_stock != unlimited;
}

bool ShopListItem::IsSoldOut(const ShopItemListData& offer) {
    // `now_stock` matters only for limited offers: 0 of 5 is sold out, but 0 with a maximum of -1
    // isn't.
    return IsStockLimited(offer) && offer.now_stock == 0;
}

void ShopListItem::SetItem(const ShopItemListData& offer, engine::Action<int> newOnBuy) {
    const ShopItemSetMaster master = ShopItemSetDatabase::Get(offer.id);
    Show(offer, std::move(newOnBuy), master.NameTk, std::string(master.IconName) + "_m.png");
    // Checks the member that Show has just set, because `newOnBuy` has been moved from.
    ItemCost->SetActive(!onBuy);
    ItemCostText->SetText(std::to_string(offer.cost_value));
}

void ShopListItem::SetEventItem(const ShopItemListData& offer, engine::Action<int> newOnBuy) {
    const std::string largeIcon = offer.icon_name + "_l.png";
    const std::string mediumIcon = ShopItemSetDatabase::Get(offer.id).IconName + "_m.png";
    // Must be read before the move below. The purchase dialog passes a null callback, so its row
    // gets the medium icon from the master table.
    const bool isInList = static_cast<bool>(newOnBuy);
    Show(offer, std::move(newOnBuy), offer.name_tk, isInList ? largeIcon : mediumIcon);
    ExpirationView->Object()->SetActive(false);  // the dialog displays when the event ends
    if (!isInList) return;

    // The list of an event is simpler than that of the shop.
    Count->Object()->SetActive(false);
    Sale->SetActive(false);
    const auto cost = static_cast<CostType>(offer.cost_type);
    // Show can activate BuyButton for any currency but Money, so a value outside 1 to 3, such as 0
    // or 4, has to hide it here.
    const bool isKnownCurrency = cost >= CostType::Coin && cost <= CostType::Money;
    if (!isKnownCurrency) BuyButton->SetActive(false);
    ShowEventStock(offer);
}

void ShopListItem::ShowEventStock(const ShopItemListData& offer) {
    const bool isForMoney = offer.cost_type == static_cast<int>(CostType::Money);
    StockArea->SetActive(IsStockLimited(offer) && !isForMoney);

    const bool isSoldOut = IsSoldOut(offer);
    const std::string stock = TextOf("COMMON_PAGE", offer.now_stock, offer.max_stock);
    StockCountText->SetText(isSoldOut ? ColorTypeExtensions::GetColorTag(stock, ColorType::Is_None_Stock)
                                      : stock);
    TextSetter::SetColor(StockLabel->Get<engine::Text>(),
                         isSoldOut ? ColorType::Is_None_Stock : ColorType::Common_Modest);
}

void ShopListItem::Show(const ShopItemListData& offer, engine::Action<int> newOnBuy, std::string_view nameKey,
                        const std::string& newIconPath) {
    id = offer.id;
    // Must precede SetBuyButton, which checks `onBuy`.
    onBuy = std::move(newOnBuy);

    Title->SetText(TextOf(nameKey));
    Count->Object()->SetActive(offer.item_set_count > 0);
    Count->SetText(TextOf("COMMON_COUNT", offer.item_set_count));
    Description->SetText(TextOf(offer.description_tk));
    Sale->SetActive(offer.recommend == 1);
    SetRemainCountText(offer);
    SetBuyButton(offer);
    ShowIcon(newIconPath);
}

// Displays the remaining stock and the end of the sale.
void ShopListItem::SetRemainCountText(const ShopItemListData& offer) {
    const bool isLimited = IsStockLimited(offer);
    StockLabel->SetActive(isLimited);
    StockCountText->Object()->SetActive(isLimited);
    StockUnLimitLabel->SetActive(!isLimited);
    // An unlimited offer produces a text such as 3/-1, but its object is hidden above.
    const std::string stock = std::to_string(offer.now_stock) + "/" + std::to_string(offer.max_stock);
    StockCountText->SetText(IsSoldOut(offer) ? "<color=#d9393dff>" + stock + "</color>" : stock);

    ExpirationView->Object()->SetActive(!IsSoldOut(offer));
    ExpirationView->SetupExpiration(ExpirationViewSet::PurposeType::Use, offer.end_dt);
}

// Displays the price and the button that suits the currency. Without an `onBuy` callback, there is no button.
void ShopListItem::SetBuyButton(const ShopItemListData& offer) {
    const auto cost = static_cast<CostType>(offer.cost_type);
    const bool isMoney = cost == CostType::Money;
    // A sold-out offer turns off both buy buttons and turns on SoldoutButton, so at most one of
    // the three is active.
    const bool canBuy = onBuy && !IsSoldOut(offer);
    BuyButton->SetActive(canBuy && !isMoney);
    MoneyButton->SetActive(canBuy && isMoney);
    SoldoutButton->SetActive(IsSoldOut(offer));

    CostText->SetText(std::to_string(offer.cost_value));
    MoneyText->SetText(std::to_string(offer.cost_value));
    CostImage->Show(cost == CostType::Cash ? CostIcon::Cash : CostIcon::Coins);
}

// Loads and displays an icon. Stops loading the previous icon, because lists reuse their rows.
void ShopListItem::ShowIcon(const std::string& path) {
    if (path == iconPath) return;
    iconPath = path;
    // Otherwise a slow load for the previous offer could finish last and put the wrong icon on
    // this row.
    iconLoading.Stop();
    ShopItemIcon->SetEnabled(false);
    iconLoading = LoadImage(ShopItemIcon, path);
}

REGISTER_COMPONENT(ShopListItem)

}  // namespace game
