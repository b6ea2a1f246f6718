#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ClubMaster.h"

namespace game {

// The levels that a club rises through.
class ClubDatabase : public Database<ClubMaster> {};

}  // namespace game
