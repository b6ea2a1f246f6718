#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterMatchFinalizePhaseHighlightMaster.h"

namespace game {

// The highlights that end a match.
class MasterMatchFinalizePhaseHighlightDatabase : public Database<MasterMatchFinalizePhaseHighlightMaster> {};

}  // namespace game
