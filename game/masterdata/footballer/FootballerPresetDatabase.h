#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPresetMaster.h"

namespace game {

// Footballers given together, as in the first team.
class FootballerPresetDatabase : public Database<FootballerPresetMaster> {};

}  // namespace game
