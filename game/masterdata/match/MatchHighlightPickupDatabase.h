#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchHighlightPickupMaster.h"

namespace game {

// Which highlight shows which outcome of an action.
class MatchHighlightPickupDatabase : public Database<MatchHighlightPickupMaster> {};

}  // namespace game
