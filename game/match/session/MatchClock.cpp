#include "game/match/session/MatchClock.h"

#include <algorithm>
#include <limits>

namespace game {

MatchClock::Moment MatchClock::Advance(int turnNum, int delay) {
    const bool isAdditionalAttack = turnNum == std::numeric_limits<int>::max();
    if (isAdditionalAttack) turnNum = FinishTurnNum;
    const int start =
        turnNum < 1 ? 0 : static_cast<int>(TimeMax / (TrunMaxfloat / static_cast<float>(turnNum)));
    time = std::max(time, start + delay);

    const int halfStart = isFirstHalf ? 0 : HalfTime;
    return {.minute = halfStart + std::min(time, HalfTime), .added = std::max(time - HalfTime, 0)};
}

}  // namespace game
