#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterSkillCaptainMaster.h"

namespace game {

// What a captain gives to the whole team.
class MasterSkillCaptainDatabase : public Database<MasterSkillCaptainMaster> {};

}  // namespace game
