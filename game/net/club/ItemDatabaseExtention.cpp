/*
 * Decides which of a base and an equipped item is in effect, and expands the player's item stacks
 * into single entries. GetEquipId, GetEquipItemId and GetUniformMaster all rely on ItemInEffect,
 * so they agree on when to fall back to the base item. GetValidEmblem checks a single item and has
 * no fallback.
 */
#include "game/net/club/ItemDatabaseExtention.h"

#include <algorithm>

#include "game/core/Debug.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

bool IsValid(const ItemMaster& item) {
    // An item without a date never expires.
    if (item.ValidityDt.empty()) return true;

    auto expiry = MenuUtility::ConvertServerTimeToClientTime(item.ValidityDt);
    // A date that can't be converted is logged, and the item then counts as expired.
    if (!expiry) Debug::LogError("item ", item.Id, ": wrong ValidityDt ", item.ValidityDt);
    return expiry && *expiry >= MenuUtility::CurrentTime();
}

// Returns the equipped item or, if nothing usable is equipped, the base item.
std::optional<ItemMaster> ItemInEffect(int baseItemId, int equipItemId) {
    if (baseItemId != 0 && equipItemId != 0) {
        auto equippedItem = ItemDatabase::TryGet(equipItemId);
        if (!equippedItem) Debug::LogError("存在しないアイテムIDです。equipItemId =", equipItemId);
        if (equippedItem && IsValid(*equippedItem)) return equippedItem;
    }

    // The base item is the last resort, so its own expiry isn't checked.
    auto baseItem = ItemDatabase::TryGet(baseItemId);
    if (!baseItem) Debug::LogError("存在しないアイテムIDです。baseItemId =", baseItemId);
    return baseItem;
}

}  // namespace

int ItemDatabaseExtention::GetEquipId(int baseItemId, int equipItemId) {
    auto item = ItemInEffect(baseItemId, equipItemId);
    return item ? item->Id : 0;
}

int ItemDatabaseExtention::GetEquipItemId(int baseItemId, int equipItemId) {
    auto item = ItemInEffect(baseItemId, equipItemId);
    return item ? item->ItemParam1 : 0;
}

int ItemDatabaseExtention::GetValidEmblem(int itemId) {
    auto item = ItemDatabase::TryGet(itemId);
    return item && IsValid(*item) ? item->ItemParam1 : 0;
}

std::optional<UniformMaster> ItemDatabaseExtention::GetUniformMaster(int baseItemId, int equipItemId) {
    int uniformId = GetEquipItemId(baseItemId, equipItemId);
    auto uniform = UniformDatabase::TryGet(uniformId);
    if (!uniform) Debug::LogError("存在しないユニフォームIDです", uniformId);
    return uniform;
}

ItemDatabaseExtention::ItemList ItemDatabaseExtention::GetItemDataListFromUserItemList() {
    ItemList items;
    // The count is clamped because insert takes an unsigned number, and a negative one would
    // become huge. All entries of a stack share one ItemMaster: a stack of three adds three
    // pointers to the same object.
    for (const auto& stack : UserDataManager::Instance()->AllUserItemList)
        items.insert(items.end(), std::max(stack->num, 0),
                     std::make_shared<const ItemMaster>(ItemDatabase::Get(stack->item_id)));
    return items;
}

ItemDatabaseExtention::ItemList ItemDatabaseExtention::GetItemDataListFromUserItemListByType(
    ItemDatabase::ItemType filterItemType) {
    ItemList items = GetItemDataListFromUserItemList();
    std::erase_if(items,
                  [&](const auto& item) { return item->ItemType != static_cast<int>(filterItemType); });
    return items;
}

}  // namespace game
