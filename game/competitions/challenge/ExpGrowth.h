#pragma once
#include <functional>

namespace game {

// Computes how experience raises the level of a club or a footballer. `Exp` is the total experience since the
// first level, not since the current one.
struct ExpGrowth {
    int Level = 1, Exp = 0;
    int MaxLevel = 1;                     // maximum level
    std::function<int(int)> RequiredExp;  // total experience required to reach a level

    bool IsMax() const { return Level >= MaxLevel; }
    int ExpInLevel() const { return Exp - RequiredExp(Level); }
    // Returns the experience required to get from the current level to the next.
    int LevelExpRange() const { return RequiredExp(Level + 1) - RequiredExp(Level); }

    // Adds up to `gain` experience, but no more than is needed for the next level. Returns the amount added.
    int Advance(int gain);

    // Returns the number of level-ups from `gain` more experience. Reaching the maximum level doesn't count.
    int LevelUpCount(int gain) const;

    // Returns how many seconds the gauge takes to fill for one level. Several levels take about five seconds
    // in total.
    static float TimePerLevel(int levelUpCount);
};

}  // namespace game
