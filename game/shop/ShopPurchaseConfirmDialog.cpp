#include "game/shop/ShopPurchaseConfirmDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/net/ShopMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/UseOrPurchaseUserItemDialog.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {
namespace {

bool IsForCash(const ShopItemListData& offer) {
    return offer.cost_type == static_cast<int>(ShopListItem::CostType::Cash);
}

// Returns the text key of the message that explains why the server refused a purchase, or null if it was
// accepted.
const char* RefusalOf(const MessageShopBuyShopItem& message) {
    if (message.INVALID_MASTER_DATA) return "ERROR_INVALID_MASTER_DATA";
    if (message.OUT_OF_SALES_PERIOD) return "ERROR_OUT_OF_SALES_PERIOD";
    if (message.OVER_BUY_LIMIT_COUNT) return "ERROR_OVER_BUY_LIMIT_COUNT";
    return nullptr;
}

}  // namespace

engine::Task<List<ShopCategoryListData>> ShopPurchaseConfirmDialog::Buy(ShopItemListData offer,
                                                                        bool isEventOffer) {
    auto dialog = Make<ShopPurchaseConfirmDialog>(Buttons::Selection);
    dialog->SetButtonText(ButtonAreaType::OK, "SHOP_BUY");
    dialog->offer = offer;
    if (isEventOffer)
        dialog->ListItem->SetEventItem(offer, nullptr);
    else
        dialog->ListItem->SetItem(offer);
    for (const auto& icon : dialog->CurrencyImages)
        icon->Show(IsForCash(offer) ? CostIcon::Cash : CostIcon::Coins);
    dialog->UserCoinLabel->SetText(TextOf(IsForCash(offer) ? "SHOP_OWN_CASH" : "SHOP_OWN_COINS"));
    dialog->ShowMoney();
    dialog->SetPurchaseUI();
    dialog->SetWorkOnOK([dialog] { return dialog->RequestBuyShopItemAPI(); });
    co_await dialog->Show();
    co_return dialog->updatedCategories;
}

int ShopPurchaseConfirmDialog::GetMaxPurchaseCount(const ShopItemListData& offer) {
    return offer.max_stock == -1 ? MaxLimitCount : offer.now_stock;
}

void ShopPurchaseConfirmDialog::OnClickCountButton(int change) {
    PurchaseCount = std::clamp(PurchaseCount + change, 1, std::max(1, GetMaxPurchaseCount(offer)));
    SetPurchaseUI();
}

void ShopPurchaseConfirmDialog::SetPurchaseUI() {
    const bool canAdd = PurchaseCount < GetMaxPurchaseCount(offer);
    const bool canSubtract = PurchaseCount > 1;
    for (const auto& button : {AddButton, ManyAddButton}) button->SetInteractable(canAdd);
    for (const auto& button : {SubButton, ManySubButton}) button->SetInteractable(canSubtract);
    PurchaseCountText->SetText(std::to_string(PurchaseCount));
    CostText->SetText(Utility::Separate(std::int64_t{offer.cost_value} * PurchaseCount));
}

void ShopPurchaseConfirmDialog::ShowMoney() {
    auto player = UserDataManager::Instance();
    UserCoinText->SetText(Utility::Separate(IsForCash(offer) ? player->GetCashNum() : player->GetCoinNum()));
}

engine::Routine ShopPurchaseConfirmDialog::RequestBuyShopItemAPI() {
    auto message = MessageShopBuyShopItem::New(
        {.category_id = offer.shop_category_id, .item_set_id = offer.id, .num = PurchaseCount});
    co_await message->Send();
    if (const char* refusal = RefusalOf(*message)) {
        co_await CommonDialog::ShowMessage(TextOf(refusal));
        co_return;
    }
    if (message->NOT_ENOUGH_POINT) {
        // Refresh the displayed balance: the player may have spent coins on another device.
        if (!co_await UserDataManager::Instance()->GetUserPointData(true)) co_return;
        ShowMoney();
        co_await RequestCoinPurchaseConfirmDialog();
        co_return;
    }
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    auto player = UserDataManager::Instance();
    player->UpdataUserItemList(reply->user_items);
    player->UpdataUserPoint(reply->user_point, true);
    ShowMoney();
    updatedCategories = reply->category_list;
    constexpr const char* outcomes[] = {"SHOP_BUYED", "SHOP_BUYED_TO_PRESENT_BOX"};
    const bool isKnown = reply->state == 0 || reply->state == 1;
    co_await CommonDialog::ShowMessage(isKnown ? TextOf(outcomes[reply->state]) : TextOf("SHOP_BUYED_TITLE"));
    RequestEnd(ButtonAreaType::OK);
}

engine::Routine ShopPurchaseConfirmDialog::RequestCoinPurchaseConfirmDialog() {
    if (IsForCash(offer)) {
        co_await CommonDialog::ShowMessage(TextOf("GACHA_BUY_CASH_UNACTIVE"));
        co_return;
    }
    if (!co_await CommonDialog::Ask(TextOf("ERROR_NOT_ENOUGH_POINT"))) co_return;
    auto shop = UseOrPurchaseUserItemDialog::GenerateForBuyCoin();
    co_await shop->Show();
    ShowMoney();
}

REGISTER_COMPONENT(ShopPurchaseConfirmDialog)

}  // namespace game
