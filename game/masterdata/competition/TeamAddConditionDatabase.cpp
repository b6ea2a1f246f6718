/*
 * Collects the squad conditions of one team type by scanning the whole table. The result keeps the
 * table's order and is empty if nothing matches.
 */
#include "game/masterdata/competition/TeamAddConditionDatabase.h"

#include "game/masterdata/frame/MasterTables.h"
#include "generated/masterdata/m_team_add_condition_generated.h"

namespace game {

std::vector<TeamAddConditionMaster> TeamAddConditionDatabase::GetByTeamType(TeamType teamType) {
    std::vector<TeamAddConditionMaster> conditions;
    // The type is compared on the raw row, so only matching rows are converted with Read.
    for (MasterRows::Row row : *Table().GetIntAllServerList())
        if (As<MasterData::TeamAddConditionServer>(row).TeamType() == static_cast<int>(teamType))
            conditions.push_back(Read(row));
    return conditions;
}

}  // namespace game
