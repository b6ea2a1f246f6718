#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerRarityMaster.h"

namespace game {

// The steps of rarity and limit break, with their level caps and prices.
class FootballerRarityDatabase : public Database<FootballerRarityMaster> {};

}  // namespace game
