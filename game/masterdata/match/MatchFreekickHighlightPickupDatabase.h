#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchFreekickHighlightPickupMaster.h"

namespace game {

// The highlights that a match can show for free kicks, penalties and corners.
class MatchFreekickHighlightPickupDatabase : public Database<MatchFreekickHighlightPickupMaster> {};

}  // namespace game
