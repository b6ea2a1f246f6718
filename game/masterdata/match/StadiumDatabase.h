#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/StadiumMaster.h"

namespace game {

// Stadiums.
class StadiumDatabase : public Database<StadiumMaster> {};

}  // namespace game
