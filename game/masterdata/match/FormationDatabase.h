#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FormationMaster.h"

namespace game {

// Formations, defined by their numbers of forwards, midfielders and defenders.
class FormationDatabase : public Database<FormationMaster> {};

}  // namespace game
