#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterMemberChangeMatrixMaster.h"

namespace game {

// When the computer substitutes whom.
class MasterMemberChangeMatrixDatabase : public Database<MasterMemberChangeMatrixMaster> {};

}  // namespace game
