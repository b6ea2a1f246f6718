#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchMiscHighlightPickupMaster.h"

namespace game {

// Which highlight shows what else happens in a match.
class MatchMiscHighlightPickupDatabase : public Database<MatchMiscHighlightPickupMaster> {};

}  // namespace game
