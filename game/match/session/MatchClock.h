#pragma once

namespace game {

// The match clock, which determines the minute of each turn. The 20 turns of a match are spread evenly over
// 90 minutes, but each turn can start a few minutes late.
class MatchClock {
public:
    static constexpr float TimeMax = 90, TrunMaxfloat = 20;  // minutes and turns of a match
    static constexpr int HalfTime = 45;
    // Turn number of the additional attack that decides a tied cup match.
    static constexpr int FinishTurnNum = 11;

    struct Moment {
        int minute = 0, stoppageMinutes = 0;
    };
    // Advances the clock to the regular start of a turn plus `delay` minutes. If the clock is already past
    // that minute, it stays unchanged. `turnNum` counts the turns of the current half.
    Moment Advance(int turnNum, int delay);
    void BeginSecondHalf() {
        isFirstHalf = false;
        minuteOfHalf = 0;
    }

private:
    int minuteOfHalf = 0;  // above 45 in stoppage time
    bool isFirstHalf = true;
};

}  // namespace game
