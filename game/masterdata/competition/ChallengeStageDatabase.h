#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ChallengeStageMaster.h"

namespace game {

// The stages of challenge mode. Each stage is a series of matches against computer-controlled clubs.
class ChallengeStageDatabase : public Database<ChallengeStageMaster> {};

}  // namespace game
