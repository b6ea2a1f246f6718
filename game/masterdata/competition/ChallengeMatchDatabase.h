#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ChallengeMatchMaster.h"

namespace game {

// The matches of challenge mode, which are played against computer-controlled clubs.
class ChallengeMatchDatabase : public Database<ChallengeMatchMaster> {};

}  // namespace game
