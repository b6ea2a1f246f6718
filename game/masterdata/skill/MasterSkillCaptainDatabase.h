#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterSkillCaptainMaster.h"

namespace game {

// Captain skills, which increase the abilities of the whole team.
class MasterSkillCaptainDatabase : public Database<MasterSkillCaptainMaster> {};

}  // namespace game
