/*
 * Finds the highlight for a duel's outcome by scanning the table's rows and converting the first
 * match to a record. Because the scan stops there, a row for all cells wins over a row for the
 * exact cell that comes later.
 */
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"

#include "game/core/Debug.h"
#include "game/masterdata/frame/MasterTables.h"
#include "generated/masterdata/m_match_highlight_pickup_generated.h"

namespace game {

std::optional<MatchHighlightPickupMaster> MatchHighlightPickupDatabase::GetData(int actionType,
                                                                                int actionResult,
                                                                                int shootResult, int grid) {
    for (MasterRows::Row row : *Table().GetIntAllServerList()) {
        const auto& pickup = As<MasterData::MatchHighlightPickupServer>(row);
        const bool hasResult = pickup.ActionType() == actionType && pickup.ActionResult() == actionResult &&
                               pickup.ShootResult() == shootResult;
        // A GridNum of 0 or less fits every `grid`, while a row with GridNum 5 fits only cell 5.
        const bool isForAllCells = pickup.GridNum() < 1;
        if (hasResult && (isForAllCells || pickup.GridNum() == grid)) return Read(row);
    }
    Debug::LogError("GetData None ", actionType, ":", actionResult, ":", shootResult, ":", grid);
    return std::nullopt;
}

}  // namespace game
