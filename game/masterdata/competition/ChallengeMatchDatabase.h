#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ChallengeMatchMaster.h"

namespace game {

// The matches of the challenge stages.
class ChallengeMatchDatabase : public Database<ChallengeMatchMaster> {};

}  // namespace game
