#include "game/shop/ShopPurchaseConfirmDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/net/ShopMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/UseOrPurchaseUserItemDialog.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {
namespace {

bool IsForCash(const ShopItemListData& offer) {
    return offer.cost_type == static_cast<int>(ShopListItem::CostType::Cash);
}

// Returns the text key of the message that explains why the server refused a purchase. Returns null if it was
// accepted or if the balance is too low.
const char* RefusalTextKey(const MessageShopBuyShopItem& message) {
    if (message.INVALID_MASTER_DATA) return "ERROR_INVALID_MASTER_DATA";
    if (message.OUT_OF_SALES_PERIOD) return "ERROR_OUT_OF_SALES_PERIOD";
    if (message.OVER_BUY_LIMIT_COUNT) return "ERROR_OVER_BUY_LIMIT_COUNT";
    return nullptr;
}

// Tells the player where to find the purchased items. `state` is the state in the server's reply.
engine::Routine ReportPurchase(int state) {
    constexpr int addedToItems = 0, sentToPresentBox = 1;
    std::string text;
    if (state == addedToItems) text = TextOf("SHOP_BUYED");
    if (state == sentToPresentBox) text = TextOf("SHOP_BUYED_TO_PRESENT_BOX");
    auto message = CommonDialog::GenerateOK(text);
    message->ShowTitle(TextOf("SHOP_BUYED_TITLE"));
    // Don't wait until it is closed, so the purchase dialog can close together with it.
    co_await message->ShowUntilAnswered();
}

}  // namespace

engine::Task<List<ShopCategoryListData>> ShopPurchaseConfirmDialog::Buy(ShopItemListData offer,
                                                                        bool isEventOffer) {
    auto dialog = Make<ShopPurchaseConfirmDialog>(Buttons::Selection);
    dialog->SetButtonText(ButtonAreaType::OK, "SHOP_BUY");
    dialog->ShowOffer(offer, isEventOffer);
    dialog->SetWorkOnOK([dialog] { return dialog->RequestBuyShopItemAPI(); });
    co_await dialog->ShowUntilAnswered();
    co_return dialog->updatedCategories;
}

void ShopPurchaseConfirmDialog::ShowOffer(const ShopItemListData& newOffer, bool isEventOffer) {
    offer = newOffer;
    if (isEventOffer)
        ListItem->SetEventItem(offer, nullptr);
    else
        ListItem->SetItem(offer);

    const bool isForCash = IsForCash(offer);
    for (const auto& icon : CurrencyImages) icon->Show(isForCash ? CostIcon::Cash : CostIcon::Coins);
    UserCoinLabel->SetText(TextOf(isForCash ? "SHOP_OWN_CASH" : "SHOP_OWN_COINS"));
    ShowBalance();
    SetPurchaseUI();
}

int ShopPurchaseConfirmDialog::GetMaxPurchaseCount(const ShopItemListData& offer) {
    return ShopListItem::IsStockLimited(offer) ? offer.now_stock : MaxLimitCount;
}

void ShopPurchaseConfirmDialog::OnClickCountButton(int addedUnits) {
    const int maximum = std::max(1, GetMaxPurchaseCount(offer));
    PurchaseCount = std::clamp(PurchaseCount + addedUnits, 1, maximum);
    SetPurchaseUI();
}

// Displays the number of units and their price, and enables the buttons that change the number.
void ShopPurchaseConfirmDialog::SetPurchaseUI() {
    const bool canAdd = PurchaseCount < GetMaxPurchaseCount(offer);
    const bool canSubtract = PurchaseCount > 1;
    for (const auto& button : {AddButton, ManyAddButton}) button->SetInteractable(canAdd);
    for (const auto& button : {SubButton, ManySubButton}) button->SetInteractable(canSubtract);

    const std::int64_t cost = std::int64_t{offer.cost_value} * PurchaseCount;
    PurchaseCountText->SetText(std::to_string(PurchaseCount));
    CostText->SetText(std::to_string(cost));
}

void ShopPurchaseConfirmDialog::ShowBalance() {
    auto player = UserDataManager::Instance();
    UserCoinText->SetText(std::to_string(IsForCash(offer) ? player->GetCashNum() : player->GetCoinNum()));
}

// Buys the selected number of units, and closes the dialog on success.
engine::Routine ShopPurchaseConfirmDialog::RequestBuyShopItemAPI() {
    auto message = MessageShopBuyShopItem::New(
        {.category_id = offer.shop_category_id, .item_set_id = offer.id, .num = PurchaseCount});
    co_await message->Send();

    constexpr bool updatesHeader = true;
    auto player = UserDataManager::Instance();
    if (const char* refusalKey = RefusalTextKey(*message)) {
        co_await CommonDialog::ShowMessage(TextOf(refusalKey), TextOf("ERROR"));
        co_return;
    }
    if (message->NOT_ENOUGH_POINT) {
        // Refresh the displayed balance: the player may have spent coins on another device.
        if (!co_await player->GetUserPointData(updatesHeader)) co_return;
        ShowBalance();
        co_await RequestCoinPurchaseConfirmDialog();
        co_return;
    }
    auto reply = message->ReceiveData();
    if (!reply) co_return;

    player->UpdataUserItemList(reply->user_items);
    player->UpdataUserPoint(reply->user_point, updatesHeader);
    ShowBalance();
    updatedCategories = reply->category_list;

    co_await ReportPurchase(reply->state);
    RequestEnd(ButtonAreaType::OK);
}

// Informs the player that the balance is too low. If the offer costs coins, offers to open the coin shop.
engine::Routine ShopPurchaseConfirmDialog::RequestCoinPurchaseConfirmDialog() {
    if (IsForCash(offer)) {
        co_await CommonDialog::ShowMessage(TextOf("GACHA_BUY_CASH_UNACTIVE"));
        co_return;
    }

    const bool wantsToBuyCoins = co_await CommonDialog::Ask(TextOf("ERROR_NOT_ENOUGH_POINT"));
    if (!wantsToBuyCoins) co_return;
    co_await UseOrPurchaseUserItemDialog::GenerateForBuyCoin()->Show();
    ShowBalance();
}

REGISTER_COMPONENT(ShopPurchaseConfirmDialog)

}  // namespace game
