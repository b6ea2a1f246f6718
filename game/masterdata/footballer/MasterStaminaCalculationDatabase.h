#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterStaminaCalculationMaster.h"

namespace game {

// What a match takes out of a footballer.
class MasterStaminaCalculationDatabase : public Database<MasterStaminaCalculationMaster> {};

}  // namespace game
