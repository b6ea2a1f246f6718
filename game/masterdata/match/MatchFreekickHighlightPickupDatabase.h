#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchFreekickHighlightPickupMaster.h"

namespace game {

// Highlights for each type of set piece: free kick, penalty and corner.
class MatchFreekickHighlightPickupDatabase : public Database<MatchFreekickHighlightPickupMaster> {};

}  // namespace game
