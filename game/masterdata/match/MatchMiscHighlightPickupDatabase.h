#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchMiscHighlightPickupMaster.h"

namespace game {

// Highlights for substitutions, tactic changes and shots deflected behind the goal.
class MatchMiscHighlightPickupDatabase : public Database<MatchMiscHighlightPickupMaster> {};

}  // namespace game
