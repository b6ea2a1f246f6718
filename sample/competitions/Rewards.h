#pragma once
#include "game/net/PlayerRecords.h"

namespace sample {

// The rewards of the challenge mode. Rows with the same reward_id form a set; stages refer to these sets.
struct Rewards {
    static const game::List<game::RewardMasterData>& All();
};

}  // namespace sample
