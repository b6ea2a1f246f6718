#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerStaminaMaster.h"

namespace game {

// How stamina, in bands, changes what a footballer can do.
class FootballerStaminaDatabase : public Database<FootballerStaminaMaster> {};

}  // namespace game
