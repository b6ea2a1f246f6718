#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/SkillMaster.h"

namespace game {

// What each skill is called and looks like.
class SkillDatabase : public Database<SkillMaster> {};

}  // namespace game
