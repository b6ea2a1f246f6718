#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TeamTacticMaster.h"

namespace game {

// Team tactics and what they do to abilities.
class TeamTacticDatabase : public Database<TeamTacticMaster> {};

}  // namespace game
