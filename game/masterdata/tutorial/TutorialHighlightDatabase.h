#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialHighlightMaster.h"

namespace game {

// The script of the tutorial match.
class TutorialHighlightDatabase : public Database<TutorialHighlightMaster> {};

}  // namespace game
