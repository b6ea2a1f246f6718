#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterStaminaCalculationMaster.h"

namespace game {

// Effects of low stamina on a footballer's abilities.
class MasterStaminaCalculationDatabase : public Database<MasterStaminaCalculationMaster> {};

}  // namespace game
