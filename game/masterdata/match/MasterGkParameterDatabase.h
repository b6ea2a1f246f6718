#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterGkParameterMaster.h"

namespace game {

// How much saving and rushing out contribute to a goalkeeper's strength, in percent, for shots from each cell
// of the pitch.
class MasterGkParameterDatabase : public Database<MasterGkParameterMaster> {};

}  // namespace game
