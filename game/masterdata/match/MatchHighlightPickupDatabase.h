#pragma once
#include "game/masterdata/frame/Database.h"
#include "game/masterdata/match/HighlightAction.h"
#include "generated/masterdata/MatchHighlightPickupMaster.h"

namespace game {

// The highlight to show for each outcome of a duel, for example a successful dribble. In online matches, the
// game server selects a row and sends its ID.
class MatchHighlightPickupDatabase : public Database<MatchHighlightPickupMaster> {
public:
    // Returns the highlight for the outcome of a duel in a cell of the pitch, if there is one. Only used for
    // matches that are simulated on the device.
    static std::optional<MatchHighlightPickupMaster> GetData(int actionType, int actionResult,
                                                             int shootResult, int grid);
};

}  // namespace game
