#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterGkParameterMaster.h"

namespace game {

// Weights of a goalkeeper's abilities, in percent, for shots from each cell of the pitch.
class MasterGkParameterDatabase : public Database<MasterGkParameterMaster> {};

}  // namespace game
