#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterFieldMaster.h"

namespace game {

// Pitches and what they do to a match.
class MasterFieldDatabase : public Database<MasterFieldMaster> {};

}  // namespace game
