#pragma once

namespace game {

// The clock of a match: twenty turns fill its ninety minutes, each a little early or late.
class MatchClock {
public:
    static constexpr float TimeMax = 90, TrunMaxfloat = 20;
    static constexpr int HalfTime = 45;
    static constexpr int FinishTurnNum = 11;  // of a last attack, which has no number of its own

    struct Moment {
        int minute = 0, added = 0;
    };
    // Never goes back within a half.
    Moment Advance(int turnNum, int delay);
    void BeginSecondHalf() { isFirstHalf = false, time = 0; }

private:
    int time = 0;
    bool isFirstHalf = true;
};

}  // namespace game
