/*
 * Fetches one event category from the game server, lists its offers and updates their stock after
 * a purchase. Open stores the reply's category in the dialog before filling it, because the texts,
 * the banner and the rows all read from that category. A row reports a tap with the offer's ID;
 * Buy finds that offer in the category, waits for the purchase dialog, merges the returned offers
 * and binds the rows again.
 */
#include "game/shop/ShopEventDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/shop/ShopListItem.h"
#include "game/shop/ShopPurchaseConfirmDialog.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/banner/TextureDownloader.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/Loading.h"

namespace game {

engine::Routine ShopEventDialog::Open(int categoryID) {
    auto message = MessageGetEventShopList::New({.category_ids = {categoryID}});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;

    if (reply->category_list.empty()) {
        co_await CommonDialog::ShowMessage(TextOf("COMMON_EVENT_FINISH"));
        co_return;
    }

    auto dialog = Make<ShopEventDialog>(Buttons::Close);
    dialog->category = reply->category_list.front();
    dialog->BaseViewSet();
    {
        // The inner block ends the loading scope once CreateDetailsList is done, before the dialog
        // is shown.
        LoadingScope loading;
        co_await dialog->CreateDetailsList();
    }
    co_await dialog->Show();
}

void ShopEventDialog::BaseViewSet() {
    EventNameText->SetText(TextOf(category->title_tk));

    std::string period;
    if (!category->start_dt.empty())
        period =
            MenuUtility::GetDateText(category->start_dt) + " ~ " + MenuUtility::GetDateText(category->end_dt);
    EventDateText->SetText(period);

    // Isn't awaited, so that a slow download doesn't hold up the list of offers.
    StartRoutine(LoadBanner());
}

engine::Routine ShopEventDialog::LoadBanner() {
    const auto texture =
        co_await TextureDownloader::Instance()->BannerDownLoadCheck(category->event_bunner_name);
    BannerLoading->SetActive(false);
    BannerImage->SetTexture(texture);
    BannerImage->SetEnabled(texture != nullptr);
}

engine::Routine ShopEventDialog::CreateDetailsList() {
    // Reads `category` each time a row is bound, so Rebind displays the offers that ReplaceOffers
    // has exchanged. The number of rows is passed only once, below.
    ListSetBase::UpdateNode showOffer(this, [this](int index, ObjectPtr row) {
        const auto& offer = category->item_list[static_cast<std::size_t>(index)];
        row->Get<ShopListItem>()->SetEventItem(*offer, {this, &ShopEventDialog::OnClickBuyButton});
    });
    return RowList->Show("UI/Shop/Prefabs/EventShopRow",
                         {.type = ListSetBase::ListNodeType::EventShopLIst, .isAnimation = false},
                         category->item_list.size(), showOffer);
}

void ShopEventDialog::OnClickBuyButton(int itemSetID) { RunIfIdle(Buy(itemSetID)); }

// Lets the player buy an offer. Afterwards, updates the remaining stock of all displayed offers.
engine::Routine ShopEventDialog::Buy(int itemSetID) {
    auto offer =
        std::ranges::find_if(category->item_list, [=](const auto& each) { return each->id == itemSetID; });
    if (offer == category->item_list.end()) co_return;

    constexpr bool isEventOffer = true;
    const auto updatedCategories = co_await ShopPurchaseConfirmDialog::Buy(**offer, isEventOffer);
    for (const auto& updated : updatedCategories)
        if (updated->id == category->id) ReplaceOffers(updated->item_list);
    RowList->Rebind();
}

// Replaces the displayed offers with the updated ones that have the same IDs.
void ShopEventDialog::ReplaceOffers(const List<ShopItemListData>& updatedOffers) {
    // Overwrites entries in place, so the number and order of offers still match the rows. With
    // offers 5, 6 and 7 displayed and 6 and 9 updated, only 6 changes; 9 is ignored.
    for (const auto& updated : updatedOffers)
        for (auto& displayed : category->item_list)
            if (displayed->id == updated->id) displayed = updated;
}

REGISTER_COMPONENT(ShopEventDialog)

}  // namespace game
