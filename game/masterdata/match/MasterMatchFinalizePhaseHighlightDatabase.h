#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterMatchFinalizePhaseHighlightMaster.h"

namespace game {

// The highlights that can be shown for the deciding goal of a tied cup match.
class MasterMatchFinalizePhaseHighlightDatabase : public Database<MasterMatchFinalizePhaseHighlightMaster> {};

}  // namespace game
