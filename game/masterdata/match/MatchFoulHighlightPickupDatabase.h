#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchFoulHighlightPickupMaster.h"

namespace game {

// Which highlight shows which foul.
class MatchFoulHighlightPickupDatabase : public Database<MatchFoulHighlightPickupMaster> {};

}  // namespace game
