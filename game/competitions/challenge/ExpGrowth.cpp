/*
 * Applies experience one level at a time, so a gain that spans several levels takes repeated
 * Advance calls.
 */
#include "game/competitions/challenge/ExpGrowth.h"

#include <algorithm>

namespace game {

int ExpGrowth::Advance(int gain) {
    const int added = std::min(gain, LevelExpRange() - ExpInLevel());
    Exp += added;
    if (Exp >= RequiredExp(Level + 1)) ++Level;
    return added;
}

int ExpGrowth::LevelUpCount(int gain) const {
    // From level 1 of 5, a gain that reaches level 3 stops the loop at 4, and 4 - 1 - 1 gives 2.
    int level = Level + 1;
    while (level < MaxLevel && RequiredExp(level) <= Exp + gain) ++level;
    return std::min(level, MaxLevel) - Level - 1;
}

float ExpGrowth::TimePerLevel(int levelUpCount) {
    return levelUpCount < 2 ? 1.0f : 5.0f / static_cast<float>(levelUpCount);
}

}  // namespace game
