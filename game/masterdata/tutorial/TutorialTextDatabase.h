#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialTextMaster.h"

namespace game {

// The pages of the tutorials.
class TutorialTextDatabase : public Database<TutorialTextMaster> {};

}  // namespace game
