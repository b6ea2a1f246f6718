#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchFoulHighlightPickupMaster.h"

namespace game {

// Highlights for each type of foul.
class MatchFoulHighlightPickupDatabase : public Database<MatchFoulHighlightPickupMaster> {};

}  // namespace game
