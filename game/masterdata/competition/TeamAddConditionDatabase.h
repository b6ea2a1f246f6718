#pragma once
#include "game/masterdata/competition/TeamType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TeamAddConditionMaster.h"

namespace game {

// Additional squads that a player can unlock for each team type, and the conditions for unlocking them.
class TeamAddConditionDatabase : public Database<TeamAddConditionMaster> {
public:
    static std::vector<TeamAddConditionMaster> GetByTeamType(TeamType teamType);
};

}  // namespace game
