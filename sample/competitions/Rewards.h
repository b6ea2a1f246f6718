#pragma once
#include "game/net/PlayerRecords.h"

namespace sample {

// The rewards of the challenge mode. Rows with the same reward_id are paid together. Stages refer to their
// rewards by this id.
struct Rewards {
    static const game::List<game::RewardMasterData>& All();
};

}  // namespace sample
