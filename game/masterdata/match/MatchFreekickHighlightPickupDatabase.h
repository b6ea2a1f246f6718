#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchFreekickHighlightPickupMaster.h"

namespace game {

// Which highlight shows which free kick.
class MatchFreekickHighlightPickupDatabase : public Database<MatchFreekickHighlightPickupMaster> {};

}  // namespace game
