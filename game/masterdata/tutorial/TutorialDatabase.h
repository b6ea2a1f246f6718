#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialMaster.h"

namespace game {

// The tutorials, with references to their text pages.
class TutorialDatabase : public Database<TutorialMaster> {};

}  // namespace game
