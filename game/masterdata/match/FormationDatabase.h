#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FormationMaster.h"

namespace game {

// Formations.
class FormationDatabase : public Database<FormationMaster> {};

}  // namespace game
