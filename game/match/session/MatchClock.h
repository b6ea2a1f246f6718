#pragma once

namespace game {

// The match clock. A match has 20 turns in 90 minutes. Each turn is delayed by a small random time.
class MatchClock {
public:
    static constexpr float TimeMax = 90, TrunMaxfloat = 20;
    static constexpr int HalfTime = 45;
    static constexpr int FinishTurnNum = 11;  // turn number for the last attack of a cup match

    struct Moment {
        int minute = 0, added = 0;
    };
    // Advances the clock to a turn. `delay` is in minutes. Within a half, the time never goes backwards.
    Moment Advance(int turnNum, int delay);
    void BeginSecondHalf() { isFirstHalf = false, time = 0; }

private:
    int time = 0;
    bool isFirstHalf = true;
};

}  // namespace game
