#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchHighlightMaster.h"

namespace game {

// Highlights of a match: the scenes that are played one after the other.
class MatchHighlightDatabase : public Database<MatchHighlightMaster> {};

}  // namespace game
