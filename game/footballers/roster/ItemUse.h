#pragma once
#include "engine/core/Routine.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// Items for footballers, one for each of them.
struct ItemUse {
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    static engine::Answer<bool> On(Footballers chosen);  // lets the player choose; whether one was used
    static bool Helps(ItemDatabase::ItemType type, const UserFootballer& footballer);
};

}  // namespace game
