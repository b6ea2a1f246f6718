#pragma once
#include "game/masterdata/competition/TeamType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TeamAddConditionMaster.h"

namespace game {

// Additional squads that players can unlock for each type of competition, and the conditions for unlocking
// them.
class TeamAddConditionDatabase : public Database<TeamAddConditionMaster> {
public:
    static std::vector<TeamAddConditionMaster> GetByTeamType(TeamType teamType);
};

}  // namespace game
