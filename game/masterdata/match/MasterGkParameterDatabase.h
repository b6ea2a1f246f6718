#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterGkParameterMaster.h"

namespace game {

// Weights of a goalkeeper's abilities, in percent, by the cell that the shot is taken from.
class MasterGkParameterDatabase : public Database<MasterGkParameterMaster> {};

}  // namespace game
