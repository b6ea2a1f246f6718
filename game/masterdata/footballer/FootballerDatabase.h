#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerMaster.h"

namespace game {

// Footballer cards: who it is, how rare, with which abilities and skills.
class FootballerDatabase : public Database<FootballerMaster> {};

}  // namespace game
