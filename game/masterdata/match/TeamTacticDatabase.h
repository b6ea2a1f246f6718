#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TeamTacticMaster.h"

namespace game {

// Team tactics and their effects on abilities and stamina.
class TeamTacticDatabase : public Database<TeamTacticMaster> {};

}  // namespace game
