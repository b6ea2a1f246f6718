#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TeamAddConditionMaster.h"

namespace game {

// What lets a club grow.
class TeamAddConditionDatabase : public Database<TeamAddConditionMaster> {};

}  // namespace game
