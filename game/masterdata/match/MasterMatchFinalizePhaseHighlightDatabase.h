#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterMatchFinalizePhaseHighlightMaster.h"

namespace game {

// Highlights for the end of a match.
class MasterMatchFinalizePhaseHighlightDatabase : public Database<MasterMatchFinalizePhaseHighlightMaster> {};

}  // namespace game
