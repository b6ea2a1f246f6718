#pragma once
#include <functional>

namespace game {

// Computes how experience raises the level of a club or a footballer. Experience is counted from the first
// level, not from the current one.
struct ExpGrowth {
    int Level = 1, Exp = 0;
    int Cap = 1;                          // maximum level
    std::function<int(int)> RequiredExp;  // total experience required to reach a level

    bool IsMax() const { return Level >= Cap; }
    int ExpInLevel() const { return Exp - RequiredExp(Level); }
    // Returns the experience required to get from the current level to the next.
    int LevelLength() const { return RequiredExp(Level + 1) - RequiredExp(Level); }

    // Adds up to `gain` experience, but no more than is needed for the next level. Returns the amount added.
    int Advance(int gain);

    // Returns how many levels are gained with `gain` more experience, not counting the maximum level.
    int LevelUpCount(int gain) const;

    // Returns how long the animation takes to fill the gauge for one level, in seconds. If several levels are
    // gained, this takes about five seconds in total.
    static float TimePerLevel(int levelUpCount);
};

}  // namespace game
