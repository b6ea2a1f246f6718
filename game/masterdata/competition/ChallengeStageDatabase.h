#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ChallengeStageMaster.h"

namespace game {

// The stages in challenge mode.
class ChallengeStageDatabase : public Database<ChallengeStageMaster> {};

}  // namespace game
