#pragma once
#include <memory>
#include <vector>

#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/PlayerRecords.h"

namespace game {

struct MasterEquipmentMaster;

// Sorts equipment by how well it suits a footballer's position: by the sum of its ability bonuses, then by
// the bonus for the most important ability in that position. The default equipment always comes first.
struct EquipmentOrder {
    using Items = std::vector<std::shared_ptr<UserItem>>;

    static MasterEquipmentMaster RowOf(int itemID);  // the item's row in the master table of equipment
    static bool IsDefault(int itemID);  // true for the boots and gloves that footballers have by default
    static int DefaultFor(FootballerPositionType position);  // item ID of the default boots or gloves
    static Items SortListContents(Items items, FootballerPositionType position);
};

}  // namespace game
