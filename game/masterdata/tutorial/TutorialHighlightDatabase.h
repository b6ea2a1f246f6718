#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialHighlightMaster.h"

namespace game {

// The turns of the tutorial match, which follows a script.
class TutorialHighlightDatabase : public Database<TutorialHighlightMaster> {};

}  // namespace game
