#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterFieldMaster.h"

namespace game {

// Cells of the pitch, with their relative probability of being the scene of a turn, and their distance to
// each goal.
class MasterFieldDatabase : public Database<MasterFieldMaster> {};

}  // namespace game
