#pragma once
#include "game/masterdata/frame/Database.h"
#include "game/masterdata/match/HighlightAction.h"
#include "generated/masterdata/MatchHighlightPickupMaster.h"

namespace game {

// Which highlight shows which outcome of a turn. In a match the game server picks the row.
class MatchHighlightPickupDatabase : public Database<MatchHighlightPickupMaster> {
public:
    // For matches played on the device: the first row for that outcome in that cell of the pitch, or in any.
    static std::optional<MatchHighlightPickupMaster> GetData(int actionType, int actionResult,
                                                             int shootResult, int grid);
};

}  // namespace game
