#pragma once
#include <memory>
#include <vector>

#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/PlayerRecords.h"

namespace game {

struct MasterEquipmentMaster;

// Which equipment suits a place best: what raises the most comes first, and among equals what raises the
// ability that counts most there. The usual equipment stands before everything.
struct EquipmentOrder {
    using Items = std::vector<std::shared_ptr<UserItem>>;

    static MasterEquipmentMaster RowOf(int itemID);
    static bool IsUsual(int itemID);  // what everybody wears who wears nothing else
    static int UsualFor(FootballerPositionType position);
    static Items SortListContents(Items items, FootballerPositionType position);
};

}  // namespace game
