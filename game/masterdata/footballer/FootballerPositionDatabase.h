#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPositionMaster.h"

namespace game {

// The positions on the pitch.
class FootballerPositionDatabase : public Database<FootballerPositionMaster> {};

}  // namespace game
