/*
 * Looks up level caps, point thresholds and prices of limit breaks for a rarity. The row's
 * numbered columns are first copied into arrays indexed by completed limit breaks, so that
 * "current" is index n and "next" is n + 1. One group of functions starts from that number
 * directly; the other starts from collected points and converts them to the number first. The
 * functions differ in how they treat numbers outside the valid range.
 */
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

#include <algorithm>
#include <array>

#include "game/core/GameDefinition.h"

namespace game {
namespace {

constexpr int none = -1;
// Sets the size of the arrays in LimitBreaks, whose constructor lists six values each. A change
// needs matching columns there and in GetMaxLevel and GetMaxPts, which read the fifth limit break
// directly.
constexpr int lastLimitBreak = GameDefinition::Specification::LimitBreakMaxCount;

// The limit break columns of a row, indexed by the number of completed limit breaks.
struct LimitBreaks {
    // Index 0 is the state before any limit break: it has a level cap, but required no points and
    // cost nothing.
    explicit LimitBreaks(const FootballerRarityMaster& row)
        : levels{row.LimitBreak0Level, row.LimitBreak1Level, row.LimitBreak2Level,
                 row.LimitBreak3Level, row.LimitBreak4Level, row.LimitBreak5Level},
          points{0,
                 row.LimitBreak1Star,
                 row.LimitBreak2Star,
                 row.LimitBreak3Star,
                 row.LimitBreak4Star,
                 row.LimitBreak5Star},
          costs{0,
                row.LimitBreak1Cost,
                row.LimitBreak2Cost,
                row.LimitBreak3Cost,
                row.LimitBreak4Cost,
                row.LimitBreak5Cost} {}

    // Returns the number of limit breaks that a footballer with `starNum` limit break points has completed.
    int CountForPoints(int starNum) const {
        // Without this, a threshold of 0 would count as reached by a footballer who has no points.
        if (starNum <= 0) return 0;

        // Thresholds must ascend, since counting stops at the first one not reached. With
        // thresholds 10, 30, 60, 100 and 150, 35 points give 2, and exactly 60 give 3.
        int count = 0;
        while (count < lastLimitBreak && starNum >= points[count + 1]) ++count;
        return count;
    }

    std::array<int, lastLimitBreak + 1> levels, points, costs;
};

LimitBreaks LimitBreaksOf(int rarityID) { return LimitBreaks(FootballerRarityDatabase::Get(rarityID)); }

}  // namespace

int FootballerRarityDatabase::GetDisplayedStarCount(int rarityID) {
    return std::clamp(Get(rarityID).StarNum, 0, 7);
}

int FootballerRarityDatabase::GetCurrentLimitBreakLevel(int rarityID, int limitBreakNum) {
    if (limitBreakNum < 0) return none;
    // Numbers above the last limit break get the final cap; negative ones were rejected above.
    return LimitBreaksOf(rarityID).levels[std::min(limitBreakNum, lastLimitBreak)];
}

int FootballerRarityDatabase::GetNextLimitBreakLevel(int rarityID, int limitBreakNum) {
    if (limitBreakNum < 0 || limitBreakNum > lastLimitBreak) return none;
    // After the last limit break there is no next cap, so the final one is returned again.
    return LimitBreaksOf(rarityID).levels[std::min(limitBreakNum + 1, lastLimitBreak)];
}

int FootballerRarityDatabase::GetCurrentLimitBreakPts(int rarityID, int limitBreakNum) {
    // Clamps at both ends and so never returns -1, unlike GetLimitBreakPts. Before the first limit
    // break the result is 0.
    return LimitBreaksOf(rarityID).points[std::clamp(limitBreakNum, 0, lastLimitBreak)];
}

int FootballerRarityDatabase::GetLimitBreakPts(int rarityID, int limitBreakNum) {
    if (limitBreakNum < 0 || limitBreakNum > lastLimitBreak) return none;
    return LimitBreaksOf(rarityID).points[std::min(limitBreakNum + 1, lastLimitBreak)];
}

int FootballerRarityDatabase::GetLimitBreakCost(int rarityID, int limitBreakNum) {
    // Unlike the two "next" functions above, this rejects the last limit break too, because there
    // is nothing left to buy.
    if (limitBreakNum < 0 || limitBreakNum >= lastLimitBreak) return none;
    return LimitBreaksOf(rarityID).costs[limitBreakNum + 1];
}

int FootballerRarityDatabase::GetLimitBreakLevel(int rarityID, int starNum) {
    LimitBreaks limitBreaks = LimitBreaksOf(rarityID);
    return limitBreaks.levels[limitBreaks.CountForPoints(starNum)];
}

int FootballerRarityDatabase::GetLimitBreakNextPts(int rarityID, int starNum) {
    LimitBreaks limitBreaks = LimitBreaksOf(rarityID);
    // With the thresholds 10, 30, 60, 100 and 150, 35 points give 60 here and 30 in
    // GetBeforeLimitBreakPts. Once all are reached, both return 150.
    return limitBreaks.points[std::min(limitBreaks.CountForPoints(starNum) + 1, lastLimitBreak)];
}

int FootballerRarityDatabase::GetBeforeLimitBreakPts(int rarityID, int starNum) {
    LimitBreaks limitBreaks = LimitBreaksOf(rarityID);
    return limitBreaks.points[limitBreaks.CountForPoints(starNum)];
}

int FootballerRarityDatabase::GetMaxLevel(int rarityID) { return Get(rarityID).LimitBreak5Level; }
int FootballerRarityDatabase::GetMaxPts(int rarityID) { return Get(rarityID).LimitBreak5Star; }

}  // namespace game
