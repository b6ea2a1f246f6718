#pragma once
#include "game/core/EnumNames.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ItemMaster.h"

namespace game {

// The items that players can own, including the two currencies, with their names, icons and expiry dates. The
// meaning of the columns ItemParam1 and ItemParam2 depends on the item type.
class ItemDatabase : public Database<ItemMaster> {
public:
    enum class ItemType {
        CashPoint = 1,  // coins, the premium currency
        GamePoint = 2,  // cash, the regular currency
        FootballerStaminaItem = 3,
        GachaTicket = 4,
        Emblem = 5,
        Uniform = 6,
        Equipment = 7,
        FootballerConditionBoost = 8,
        UserVitalityRecoverItem = 9
    };
    BOOST_DESCRIBE_NESTED_ENUM(ItemType, CashPoint, GamePoint, FootballerStaminaItem, GachaTicket, Emblem,
                               Uniform, Equipment, FootballerConditionBoost, UserVitalityRecoverItem)
};

}  // namespace game
