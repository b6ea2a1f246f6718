#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ChampionshipMaster.h"

namespace game {

// Championships and their divisions.
class ChampionshipDatabase : public Database<ChampionshipMaster> {};

}  // namespace game
