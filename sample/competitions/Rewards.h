#pragma once
#include "game/net/PlayerRecords.h"

namespace sample {

// The rewards in challenge mode. Stages refer to them by their reward_id. A reward can consist of several
// rows with the same reward_id.
struct Rewards {
    static const game::List<game::RewardMasterData>& All();
};

}  // namespace sample
