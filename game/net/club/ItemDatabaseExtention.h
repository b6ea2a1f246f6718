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
    // GetEquipId returns the ID of the current item: the equipped item while it is valid, otherwise the base
    // item. Pass 0 if nothing is equipped. GetEquipItemId returns the first parameter of that item, which is
    // the number of the emblem or the ID of the kit. Both return 0 if the base item doesn't exist either.
    static int GetEquipId(int baseItemId, int equipItemId);
    static int GetEquipItemId(int baseItemId, int equipItemId);
    static int GetEmblemId(int baseItemId, int equipItemId) {
        return GetEquipItemId(baseItemId, equipItemId);
    }

    static int GetValidEmblem(int itemId);  // for a single item; 0 if it has expired

    static std::optional<UniformMaster> GetUniformMaster(int baseItemId, int equipItemId);

    // Same as above, for a player or a club's profile: UserData, UserProfile, or the reply of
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

    // The player's items with stacks expanded: a stack of three becomes three entries that share a record.
    using ItemList = std::vector<std::shared_ptr<const ItemMaster>>;
    static ItemList GetItemDataListFromUserItemList();
    static ItemList GetItemDataListFromUserItemListByType(ItemDatabase::ItemType filterItemType);
};

}  // namespace game
