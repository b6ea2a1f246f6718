#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialMaster.h"

namespace game {

// The tutorials. For their texts, see TutorialTextDatabase.
class TutorialDatabase : public Database<TutorialMaster> {};

}  // namespace game
