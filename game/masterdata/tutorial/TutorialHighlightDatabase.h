#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialHighlightMaster.h"

namespace game {

// The turns of the scripted tutorial match.
class TutorialHighlightDatabase : public Database<TutorialHighlightMaster> {};

}  // namespace game
