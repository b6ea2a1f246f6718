#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"

namespace game {

// Determines the emblem and kit that a club currently uses. Every club owns a base emblem and a base kit.
// Equipped items replace them until they expire.
struct ItemDatabaseExtention {
    // GetEquipId returns the item ID of the emblem or kit that the club currently uses. GetEquipItemId
    // returns the number of the emblem or the ID of the kit itself. Both return 0 if the item is unknown.
    // `equipItemId` is 0 if nothing is equipped.
    static int GetEquipId(int baseItemId, int equipItemId);
    static int GetEquipItemId(int baseItemId, int equipItemId);
    static int GetEmblemId(int baseItemId, int equipItemId) {
        return GetEquipItemId(baseItemId, equipItemId);
    }

    // Returns the emblem number of an item, or 0 if the item has expired.
    static int GetValidEmblem(int itemId);

    static std::optional<UniformMaster> GetUniformMaster(int baseItemId, int equipItemId);

    // Overloads for records with a club's base and equipped items: UserData, UserProfile, or the reply to
    // MessageUserGetUserProfile.
    template <class Club>
    static int GetUserDataEmblemId(const Club& club) {
        return GetEquipItemId(club.base_emblem_id, club.equip_emblem_id);
    }
    template <class Club>
    static int GetProfileDataEmblemId(const Club& club) {
        return GetUserDataEmblemId(club);
    }
    template <class Club>
    static int GetUserDataUniformId(const Club& club) {
        return GetEquipItemId(club.base_uniform_id, club.equip_uniform_id);
    }
    template <class Club>
    static std::optional<UniformMaster> GetUniformMaster(const Club& club) {
        return GetUniformMaster(club.base_uniform_id, club.equip_uniform_id);
    }

    // Return the player's items individually: a stack of three items becomes three entries.
    using ItemList = std::vector<std::shared_ptr<const ItemMaster>>;
    static ItemList GetItemDataListFromUserItemList();
    static ItemList GetItemDataListFromUserItemListByType(ItemDatabase::ItemType filterItemType);
};

}  // namespace game
