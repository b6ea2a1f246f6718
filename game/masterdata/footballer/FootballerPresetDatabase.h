#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPresetMaster.h"

namespace game {

// Groups of footballers that a player receives together, such as the initial team.
class FootballerPresetDatabase : public Database<FootballerPresetMaster> {};

}  // namespace game
