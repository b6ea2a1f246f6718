#pragma once
#include "game/core/EnumNames.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ItemMaster.h"

namespace game {

// Everything that a player can hold as an item, the two currencies included: names, pictures, until when it
// is valid. What the parameters mean depends on the type.
class ItemDatabase : public Database<ItemMaster> {
public:
    enum class ItemType {
        CashPoint = 1,  // coins
        GamePoint = 2,  // cash, the game's own money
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
