#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerRarityMaster.h"

namespace game {

// Rarities of footballer cards, with their level caps and the requirements of their five limit breaks. The
// points (stars) for each limit break are cumulative, so each one requires more than the one before.
class FootballerRarityDatabase : public Database<FootballerRarityMaster> {
public:
    // Lookup by the number of completed limit breaks. -1 means that there is no such limit break.
    static int GetCurrentLimitBreakLevel(int rarityID, int limitBreakNum);  // current level cap
    static int GetNextLimitBreakLevel(int rarityID, int limitBreakNum);     // next level cap
    static int GetCurrentLimitBreakPts(int rarityID, int limitBreakNum);  // points required for the last one
    static int GetLimitBreakPts(int rarityID, int limitBreakNum);         // points required for the next one
    static int GetLimitBreakCost(int rarityID, int limitBreakNum);  // price of the next one, per material

    // Lookup by the total number of points.
    static int GetLimitBreakLevel(int rarityID, int starNum);      // current level cap
    static int GetLimitBreakNextPts(int rarityID, int starNum);    // points required for the next limit break
    static int GetBeforeLimitBreakPts(int rarityID, int starNum);  // points required for the last limit break

    static int ShownStars(int rarityID);  // clamped to 0 to 7, the range of the images and filters
    static int GetMaxLevel(int rarityID);
    static int GetMaxPts(int rarityID);

    // For a footballer owned by the player. Defined in UserFootballerManager.cpp.
    static FootballerRarityMaster GetRarityMaster(int userFootballerID);
};

}  // namespace game
