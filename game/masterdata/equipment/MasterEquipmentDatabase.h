#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterEquipmentMaster.h"

namespace game {

// Boots and gloves, with the abilities that they increase.
class MasterEquipmentDatabase : public Database<MasterEquipmentMaster> {};

}  // namespace game
