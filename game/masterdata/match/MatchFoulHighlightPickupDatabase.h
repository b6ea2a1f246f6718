#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchFoulHighlightPickupMaster.h"

namespace game {

// The highlights that can be shown for a foul, depending on the card and on whether a footballer is injured.
class MatchFoulHighlightPickupDatabase : public Database<MatchFoulHighlightPickupMaster> {};

}  // namespace game
