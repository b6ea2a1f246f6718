#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/SkillNormalMaster.h"

namespace game {

// Skills that raise abilities during a match.
class SkillNormalDatabase : public Database<SkillNormalMaster> {};

}  // namespace game
