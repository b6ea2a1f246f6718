#include "game/shop/OwnedItems.h"

#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"

namespace game {

OwnedItems::Items OwnedItems::FindUnexpired(const Filter& isWanted) {
    Items found = Empty;
    for (const auto& item : UserDataManager::Instance()->AllUserItemList) {
        const ItemMaster master = ItemDatabase::Get(item->item_id);
        const bool isExpired = MenuUtility::HasPassed(master.ValidityDt);
        if (!isExpired && isWanted(*item, master)) found.push_back(item);
    }
    return found;
}

}  // namespace game
