#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterFieldMaster.h"

namespace game {

// Cells of the pitch: how often play takes place in them, and their distance to each goal.
class MasterFieldDatabase : public Database<MasterFieldMaster> {};

}  // namespace game
