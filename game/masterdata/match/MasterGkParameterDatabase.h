#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterGkParameterMaster.h"

namespace game {

// Goalkeeper values by position.
class MasterGkParameterDatabase : public Database<MasterGkParameterMaster> {};

}  // namespace game
