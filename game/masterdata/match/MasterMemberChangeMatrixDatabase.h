#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterMemberChangeMatrixMaster.h"

namespace game {

// A team's default substitution plan, by goal difference and phase of the match.
class MasterMemberChangeMatrixDatabase : public Database<MasterMemberChangeMatrixMaster> {};

}  // namespace game
