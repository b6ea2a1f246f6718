#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/VitalMaster.h"

namespace game {

// The conditions that a footballer can be in.
class VitalDatabase : public Database<VitalMaster> {};

}  // namespace game
