#pragma once
#include <functional>

namespace game {

// Computes how experience raises the level of a club or a footballer.
struct ExpGrowth {
    int Level = 1;
    int Exp = 0;  // total experience, including that of previous levels
    int MaxLevel = 1;
    std::function<int(int)> RequiredExp;  // total experience required to reach a level

    bool IsMax() const { return Level >= MaxLevel; }
    int ExpInLevel() const { return Exp - RequiredExp(Level); }
    // Returns the experience required to get from the current level to the next.
    int LevelExpRange() const { return RequiredExp(Level + 1) - RequiredExp(Level); }

    // Adds up to `gain` experience, but no more than is needed for the next level. Returns the amount added.
    int Advance(int gain);

    // Returns how often `gain` experience raises the level, not counting the step to the maximum level.
    int LevelUpCount(int gain) const;

    // Returns the duration of the gauge animation for each level, in seconds. Several level-ups take about
    // five seconds in total.
    static float TimePerLevel(int levelUpCount);
};

}  // namespace game
