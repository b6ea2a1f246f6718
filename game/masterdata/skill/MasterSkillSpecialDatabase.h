#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterSkillSpecialMaster.h"

namespace game {

// Special skills, alone or together with others.
class MasterSkillSpecialDatabase : public Database<MasterSkillSpecialMaster> {};

}  // namespace game
