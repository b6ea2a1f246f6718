#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterFieldMaster.h"

namespace game {

// The cells of the pitch, with their distance to each goal and the relative probability that the next duel
// takes place there.
class MasterFieldDatabase : public Database<MasterFieldMaster> {};

}  // namespace game
