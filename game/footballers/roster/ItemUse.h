#pragma once
#include "engine/core/Routine.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// Uses items on footballers, for example to restore their stamina. One item is consumed per footballer.
struct ItemUse {
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    // Lets the player select an item and uses it on the footballers in `chosen`. Returns true on success.
    static engine::Task<bool> UseOn(Footballers chosen);
    static bool HasEffect(ItemDatabase::ItemType type, const UserFootballer& footballer);
};

}  // namespace game
