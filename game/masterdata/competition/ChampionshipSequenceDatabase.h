#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ChampionshipSequenceMaster.h"

namespace game {

// The phases of a championship season, with their start times.
class ChampionshipSequenceDatabase : public Database<ChampionshipSequenceMaster> {};

}  // namespace game
