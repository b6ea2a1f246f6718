#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ChallengeStageMaster.h"

namespace game {

// The stages of the challenge mode.
class ChallengeStageDatabase : public Database<ChallengeStageMaster> {};

}  // namespace game
