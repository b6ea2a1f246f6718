#pragma once
#include <functional>

namespace game {

// How experience that is won takes a club or a footballer from level to level. Experience is counted from the
// first level on.
struct ExpGrowth {
    int Level = 1, Exp = 0;
    int Cap = 1;                       // the highest level
    std::function<int(int)> Required;  // the experience at which a level begins

    bool IsMax() const { return Level >= Cap; }
    int Into() const { return Exp - Required(Level); }
    int Length() const { return Required(Level + 1) - Required(Level); }  // of the level

    // Adds as much as this level takes, and goes on to the next one when it is full; returns what was added.
    int Advance(int gain);

    // For the pace: the levels before the highest one that it begins. A single one takes a second, several
    // together five.
    int LevelUpCount(int gain) const;
    static float TimePerLevel(int levelUpCount);
};

}  // namespace game
