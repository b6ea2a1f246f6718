#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterTeamTacticChangeMaster.h"

namespace game {

// A team's default plan for changing tactics, by goal difference and phase of the second half.
class MasterTeamTacticChangeDatabase : public Database<MasterTeamTacticChangeMaster> {};

}  // namespace game
