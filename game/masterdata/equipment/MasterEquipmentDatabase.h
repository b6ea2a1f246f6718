#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterEquipmentMaster.h"

namespace game {

// Shoes and gloves that raise abilities.
class MasterEquipmentDatabase : public Database<MasterEquipmentMaster> {};

}  // namespace game
