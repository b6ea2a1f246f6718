/*
 * Converts a turn into a minute of the current half, which never decreases, and splits off
 * stoppage time. Turn 10 with delay 3 gives 48: minute 45 plus 3, or 90 plus 3.
 */
#include "game/match/session/MatchClock.h"

#include <algorithm>

#include "game/match/session/MatchTurnData.h"

namespace game {

MatchClock::Moment MatchClock::Advance(int turnNum, int delay) {
    if (turnNum == MatchTurnData::AdditionalAttackTurnNum) turnNum = FinishTurnNum;
    const int turnStart =
        turnNum < 1 ? 0 : static_cast<int>(TimeMax / (TrunMaxfloat / static_cast<float>(turnNum)));
    minuteOfHalf = std::max(minuteOfHalf, turnStart + delay);

    const int halfStart = isFirstHalf ? 0 : HalfTime;
    return {.minute = halfStart + std::min(minuteOfHalf, HalfTime),
            .stoppageMinutes = std::max(minuteOfHalf - HalfTime, 0)};
}

}  // namespace game
