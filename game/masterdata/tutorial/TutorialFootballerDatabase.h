#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialFootballerMaster.h"

namespace game {

// The line-ups of the tutorial match.
class TutorialFootballerDatabase : public Database<TutorialFootballerMaster> {};

}  // namespace game
