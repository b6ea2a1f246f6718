#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/StadiumMaster.h"

namespace game {

// Stadiums for each type of match.
class StadiumDatabase : public Database<StadiumMaster> {};

}  // namespace game
