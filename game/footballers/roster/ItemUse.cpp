/*
 * Guides the player through using an item on a group of footballers. UseOn lets him choose an
 * item, drops the footballers it wouldn't help, checks the supply, asks for confirmation and
 * checks the expiry before SendItemUse contacts the server. Each of these steps can end the
 * process with false, and nothing is changed locally until the server has replied.
 */
#include "game/footballers/roster/ItemUse.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/net/FootballerMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/shop/UseItemDialogs.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

// Uses an item on the footballers and stores their new values. Returns true on success.
engine::Task<bool> SendItemUse(ItemUse::Footballers targets, int itemID) {
    MessageUseFootballerItem::MessageSendData request{.user_footballer_ids = Empty, .item_id = itemID};
    for (const auto& footballer : targets) request.user_footballer_ids.push_back(footballer->id);
    auto message = MessageUseFootballerItem::New(request);
    co_await message->Send();
    auto reply = message->ReceiveData();
    // Without a reply, the stored footballers and items keep their old values.
    if (!reply) co_return false;
    UserFootballerManager::Instance()->UpdateUserFootballers(reply->user_footballers);
    UserDataManager::Instance()->UpdataUserItemList(reply->user_items);
    co_return true;
}

// Returns null if the player doesn't own the item.
std::shared_ptr<UserItem> FindOwnedItem(int itemID) {
    const auto& items = UserDataManager::Instance()->AllUserItemList;
    const auto found = std::ranges::find_if(items, [=](const auto& item) { return item->item_id == itemID; });
    return found == items.end() ? nullptr : *found;
}

}  // namespace

// A condition boost works on everyone, even repeatedly. Types other than the two named here affect
// nobody, so UseOn reports that there is no target for them.
bool ItemUse::HasEffect(ItemDatabase::ItemType type, const UserFootballer& footballer) {
    if (type == ItemDatabase::ItemType::FootballerConditionBoost) return true;
    return type == ItemDatabase::ItemType::FootballerStaminaItem && footballer.stamina &&
           !footballer.IsStaminaMax();
}

engine::Task<bool> ItemUse::UseOn(Footballers chosen) {
    const int itemID = co_await SelectUseItemDialog::Choose();
    const std::shared_ptr<UserItem> item = FindOwnedItem(itemID);
    // An ID that matches no owned item ends the process without a message.
    if (!item) co_return false;
    const ItemMaster master = ItemDatabase::Get(itemID);
    const auto type = static_cast<ItemDatabase::ItemType>(master.ItemType);
    // Must come before the count, because an item is needed for each remaining footballer only. If
    // 5 are chosen and 2 of them have full stamina, 3 items are enough. `chosen` is this routine's
    // own copy, so the caller's list stays intact.
    std::erase_if(chosen, [type](const auto& footballer) { return !HasEffect(type, *footballer); });

    const int count = static_cast<int>(chosen.size());
    if (count == 0) {
        co_await CommonDialog::ShowMessage(TextOf("USE_ITEM_NO_TARGET", TextOf(master.NameTk)));
        co_return false;
    }
    // Having exactly as many items as footballers is enough. With fewer, nothing is used, even if
    // the player agrees to go to the shop.
    if (item->num < count) {
        if (co_await CommonDialog::Ask(TextOf("USE_ITEM_LACK_ITEM")))
            GameSceneManager::Instance()->ChangeScene(GameSceneName::Shop);
        co_return false;
    }

    if (!co_await UseItemConfirmDialog::Confirm(chosen, item)) co_return false;
    if (MenuUtility::HasPassed(master.ValidityDt)) {  // the item expired while the dialogs were open
        co_await CommonDialog::ShowMessage(TextOf("SQUAD_DIALOG_USEITEM_LIMITOVERDIALOG"));
        co_return false;
    }
    const bool isUsed = co_await SendItemUse(chosen, itemID);
    // `item` shares ownership, so it stays valid although SendItemUse has updated the player's
    // item list meanwhile.
    if (isUsed) co_await UseItemDecisionDialog::Open(count, item);
    co_return isUsed;
}

}  // namespace game
