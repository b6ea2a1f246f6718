#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchHighlightMaster.h"

namespace game {

// Highlights of a match. Each one is a sequence of scenes.
class MatchHighlightDatabase : public Database<MatchHighlightMaster> {};

}  // namespace game
