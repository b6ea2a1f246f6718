#pragma once
#include <functional>

namespace game {

// The level and experience of a club or a footballer, and their growth. Experience is the total amount since
// the first level.
struct ExpGrowth {
    int Level = 1, Exp = 0;
    int Cap = 1;                          // maximum level
    std::function<int(int)> RequiredExp;  // total experience required to reach a level

    bool IsMax() const { return Level >= Cap; }
    int ExpInLevel() const { return Exp - RequiredExp(Level); }
    // Returns the experience between this level and the next.
    int LevelLength() const { return RequiredExp(Level + 1) - RequiredExp(Level); }

    // Adds experience, but no more than is needed for the next level. Returns the amount added.
    int Advance(int gain);

    // Returns the number of levels gained, not counting the maximum level. It determines the speed of the
    // animation: one level takes one second, several take five seconds in total.
    int LevelUpCount(int gain) const;
    static float TimePerLevel(int levelUpCount);
};

}  // namespace game
