#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"

namespace game {

// What a club wears. It always owns a base emblem and a base kit; what it puts on over them can expire, and
// then the base shows again.
struct ItemDatabaseExtention {
    // The item in effect of a base item and one put on (0: none), and that item's first parameter: the number
    // of the emblem, or the row of the kit. 0 when not even the base item exists.
    static int GetEquipId(int baseItemId, int equipItemId);
    static int GetEquipItemId(int baseItemId, int equipItemId);
    static int GetEmblemId(int baseItemId, int equipItemId) {
        return GetEquipItemId(baseItemId, equipItemId);
    }

    static int GetValidEmblem(int itemId);  // of one item alone; 0 when it has expired, too

    static std::optional<UniformMaster> GetUniformMaster(int baseItemId, int equipItemId);

    // The same for a player or a club's profile: UserData, UserProfile, MessageUserGetUserProfile's reply.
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

    // The player's items one by one, a stack of three as three entries of one record.
    using ItemList = std::vector<std::shared_ptr<const ItemMaster>>;
    static ItemList GetItemDataListFromUserItemList();
    static ItemList GetItemDataListFromUserItemListByType(ItemDatabase::ItemType filterItemType);
};

}  // namespace game
