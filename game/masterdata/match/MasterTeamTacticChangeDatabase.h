#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterTeamTacticChangeMaster.h"

namespace game {

// When a team changes its tactic.
class MasterTeamTacticChangeDatabase : public Database<MasterTeamTacticChangeMaster> {};

}  // namespace game
