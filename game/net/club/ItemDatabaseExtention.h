#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"

namespace game {

// Determines which emblem and kit a club currently uses. Every club owns a base emblem and a base kit, which
// are used if no other item is equipped or if the equipped item has expired.
struct ItemDatabaseExtention {
    // Returns `equipItemId`. If it is 0 (nothing equipped), unknown or expired, returns `baseItemId` instead,
    // or 0 if that is unknown too.
    static int GetEquipId(int baseItemId, int equipItemId);
    // Returns the image index of the emblem, or the ID of the kit, that the club currently uses.
    static int GetEquipItemId(int baseItemId, int equipItemId);
    static int GetEmblemId(int baseItemId, int equipItemId) {
        return GetEquipItemId(baseItemId, equipItemId);
    }

    // Returns the index of an emblem's image, or 0 if the emblem item is unknown or has expired.
    static int GetValidEmblem(int itemId);

    static std::optional<UniformMaster> GetUniformMaster(int baseItemId, int equipItemId);

    // These functions take the record of a club, such as UserData or UserProfile, instead of item IDs.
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
