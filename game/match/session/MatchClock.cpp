#include "game/match/session/MatchClock.h"

#include <algorithm>
#include <limits>

namespace game {

MatchClock::Moment MatchClock::Advance(int turnNum, int delay) {
    if (turnNum == std::numeric_limits<int>::max()) turnNum = FinishTurnNum;
    int minute = turnNum < 1 ? 0 : static_cast<int>(TimeMax / (TrunMaxfloat / static_cast<float>(turnNum)));
    time = std::max(time, minute + delay);
    return {std::min(time, HalfTime) + (isFirstHalf ? 0 : HalfTime), std::max(time - HalfTime, 0)};
}

}  // namespace game
