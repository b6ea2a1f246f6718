#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPrmupMaster.h"

namespace game {

// How much each ability rises with a level.
class FootballerPrmupDatabase : public Database<FootballerPrmupMaster> {};

}  // namespace game
