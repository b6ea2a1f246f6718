#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/SkillNormalMaster.h"

namespace game {

// The effects of normal skills, which increase abilities during a match.
class SkillNormalDatabase : public Database<SkillNormalMaster> {};

}  // namespace game
