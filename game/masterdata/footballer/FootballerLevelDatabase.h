#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerLevelMaster.h"

namespace game {

// How much experience each level takes, by group of levels.
class FootballerLevelDatabase : public Database<FootballerLevelMaster> {};

}  // namespace game
