#pragma once
#include <optional>

#include "game/masterdata/item/ItemDatabase.h"

namespace game {

struct UniformMaster;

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

    static std::optional<UniformMaster> GetUniformMaster(int baseItemId, int equipItemId);
};

}  // namespace game
