#pragma once
#include "game/net/PlayerRecords.h"

namespace sample {

// What can be won, in sets: all lines with the same number belong together. The challenge stages name theirs.
struct Rewards {
    static const game::List<game::RewardMasterData>& All();
};

}  // namespace sample
