/*
 * Lists usable items by expiry date, lets the player choose one, and keeps the vitality display up
 * to date meanwhile. A caller can pass the list from UsableItems to Choose, which binds each row
 * to an item and a shared action. Pressing a row's button passes its item ID to that action, which
 * stores the ID and ends the dialog. Choose then returns the ID; using up the item is left to the
 * caller.
 */
#include "game/shop/UseUserItemDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/OwnedItems.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {
namespace {

// Returns the sort key of an item: the earliest expiry date comes first, and items without an expiry date
// come last.
std::tuple<bool, std::string, int, int> ExpiryOrder(const std::shared_ptr<UserItem>& item) {
    const ItemMaster master = ItemDatabase::Get(item->item_id);
    const std::string expiry(master.ValidityDt);
    // Tuples compare from left to right, and false sorts before true, so the flag puts items
    // without a date last; the empty string alone would put them first. Dates compare as text,
    // then TradeType and the item ID break ties.
    return {expiry.empty(), expiry, master.TradeType, item->item_id};
}

}  // namespace

void UseUserItemListItem::SetupItem(const UserItem& item, engine::Action<int> newOnUse) {
    const ItemMaster master = ItemDatabase::Get(item.item_id);
    // The row keeps only the ID for OnClickUseButton, so it doesn't depend on the item reference
    // after this call.
    itemID = item.item_id;
    onUse = std::move(newOnUse);

    Title->SetText(TextOf(master.NameTk));
    Count->SetText(std::to_string(item.num));
    Description->SetText(TextOf(master.DescriptionTk));
    Item->SetupWithMasterData(ItemIcon::ViewType::PresentList, item.item_id);
    // The texts for presents suit items better than those for offers: items expire, offers end.
    ExpirationView->SetupExpiration(ExpirationViewSet::PurposeType::Receive, std::string(master.ValidityDt));
}

UseUserItemDialog::Items UseUserItemDialog::UsableItems(ItemDatabase::ItemType type) {
    Items usable = OwnedItems::FindUnexpired([type](const UserItem& item, const ItemMaster& master) {
        return item.num > 0 && master.ItemType == static_cast<int>(type);
    });
    std::ranges::stable_sort(usable, {}, ExpiryOrder);
    return usable;
}

engine::Task<int> UseUserItemDialog::Choose(Items items) {
    auto dialog = Make<UseUserItemDialog>(Buttons::Close);
    // The action and this coroutine share the number on the heap. It stays 0 unless a row's button
    // is pressed before the dialog ends.
    auto chosenID = std::make_shared<int>(0);
    engine::Action<int> chooseItem(dialog, [dialog, chosenID](int itemID) {
        *chosenID = itemID;
        dialog->RequestEnd(ButtonAreaType::OK);
    });
    ListSetBase::UpdateNode showItem(dialog, [items, chooseItem](int index, ObjectPtr row) {
        row->Get<UseUserItemListItem>()->SetupItem(*items[static_cast<std::size_t>(index)], chooseItem);
    });
    dialog->StartRoutine(dialog->Rows->Show(
        "UI/Shop/Prefabs/UseItemRow", {.type = ListSetBase::ListNodeType::FriendList, .isAnimation = false},
        items.size(), showItem));

    co_await dialog->Show();
    co_return *chosenID;
}

void UseUserItemDialog::OnFrame() {
    auto header = CommonHeaderController::Instance();
    const int vitality = header->NowLocalVitality;
    const int maxVitality = UserDataManager::Instance()->GetMaxVitality();
    ActionPointValueText->SetText(Utility::Separate(vitality) + "/" + Utility::Separate(maxVitality));

    float filledPart = 0;
    // The gauge takes a fraction from 0 to 1: 45 of 60 gives 0.75, while 70 of 60 is capped at 1.
    // A maximum of 0 leaves it empty and avoids a division by zero.
    if (maxVitality > 0)
        filledPart = std::min(1.0f, static_cast<float>(vitality) / static_cast<float>(maxVitality));
    ActionPointGauge->SetSilently(filledPart);

    ActionPointRemainArea->SetActive(vitality < maxVitality);
    ActionPointRemainTimeText->SetText(header->RemainTime);
}

REGISTER_COMPONENT(UseUserItemListItem)
REGISTER_COMPONENT(UseUserItemDialog)

}  // namespace game
