#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialFootballerMaster.h"

namespace game {

// Line-ups for the tutorial match.
class TutorialFootballerDatabase : public Database<TutorialFootballerMaster> {};

}  // namespace game
