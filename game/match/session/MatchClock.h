#pragma once

namespace game {

// The match clock, which determines the minute of each turn. The 20 turns of a match are spread evenly over
// 90 minutes, but each turn can start a few minutes late.
class MatchClock {
public:
    static constexpr float TimeMax = 90, TrunMaxfloat = 20;
    static constexpr int HalfTime = 45;
    // Turn number of the additional attack that decides a tied cup match.
    static constexpr int FinishTurnNum = 11;

    struct Moment {
        int minute = 0, added = 0;  // added: minutes of stoppage time
    };
    // Advances the clock to the regular start of a turn plus `delay` minutes. If the clock is already past
    // that minute, it stays unchanged.
    Moment Advance(int turnNum, int delay);
    void BeginSecondHalf() {
        isFirstHalf = false;
        time = 0;
    }

private:
    int time = 0;
    bool isFirstHalf = true;
};

}  // namespace game
