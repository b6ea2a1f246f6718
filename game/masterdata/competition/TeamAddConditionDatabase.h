#pragma once
#include "game/masterdata/competition/TeamType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TeamAddConditionMaster.h"

namespace game {

// The squad sets that a player can add to the first one of each kind, and what each takes.
class TeamAddConditionDatabase : public Database<TeamAddConditionMaster> {
public:
    static std::vector<TeamAddConditionMaster> GetByTeamType(TeamType teamType);
};

}  // namespace game
