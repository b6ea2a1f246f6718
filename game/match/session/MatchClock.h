#pragma once

namespace game {

// The match clock, which determines the minute of each turn. A match has 20 turns in 90 minutes. Each turn is
// delayed by a small random time.
class MatchClock {
public:
    static constexpr float TimeMax = 90, TrunMaxfloat = 20;
    static constexpr int HalfTime = 45;
    static constexpr int FinishTurnNum = 11;  // turn number for the last attack of a cup match

    struct Moment {
        int minute = 0, added = 0;  // added: minutes of stoppage time
    };
    // Advances the clock to a turn. `delay` is in minutes. The clock never goes back within a half.
    Moment Advance(int turnNum, int delay);
    void BeginSecondHalf() { isFirstHalf = false, time = 0; }

private:
    int time = 0;
    bool isFirstHalf = true;
};

}  // namespace game
