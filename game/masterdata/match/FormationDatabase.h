#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FormationMaster.h"

namespace game {

// The available formations.
class FormationDatabase : public Database<FormationMaster> {};

}  // namespace game
