#include "game/shop/OwnedItems.h"

#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"

namespace game {

OwnedItems::Items OwnedItems::FindUnexpired(const Filter& isWanted) {
    Items valid = Empty;
    for (const auto& item : UserDataManager::Instance()->AllUserItemList) {
        const ItemMaster master = ItemDatabase::Get(item->item_id);
        if (!MenuUtility::HasPassed(master.ValidityDt) && isWanted(*item, master)) valid.push_back(item);
    }
    return valid;
}

}  // namespace game
