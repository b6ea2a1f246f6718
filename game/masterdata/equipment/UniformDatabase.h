#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/UniformMaster.h"

namespace game {

// Kits: colours and textures at home and away.
class UniformDatabase : public Database<UniformMaster> {};

}  // namespace game
