#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerRarityMaster.h"

namespace game {

// Rarities of footballer cards. A card can have up to five limit breaks. Each one raises the card's level cap
// and requires a number of points, which the table calls stars.
class FootballerRarityDatabase : public Database<FootballerRarityMaster> {
public:
    // In the following functions, `limitBreakNum` is the number of completed limit breaks, from 0 to 5. For
    // other numbers, they return -1 or the result for the nearest valid number.

    // Return the current level cap, and the level cap after the next limit break.
    static int GetCurrentLimitBreakLevel(int rarityID, int limitBreakNum);
    static int GetNextLimitBreakLevel(int rarityID, int limitBreakNum);
    // Return the total limit break points required for the latest limit break, and for the next one.
    static int GetCurrentLimitBreakPts(int rarityID, int limitBreakNum);
    static int GetLimitBreakPts(int rarityID, int limitBreakNum);
    // Returns the price of the next limit break, or -1 if no further limit break is possible. The price is
    // charged for each footballer that is consumed as material.
    static int GetLimitBreakCost(int rarityID, int limitBreakNum);

    // For a footballer who has collected `starNum` limit break points, return his level cap, the points
    // required for the next limit break, and the points that were required for the latest one.
    static int GetLimitBreakLevel(int rarityID, int starNum);
    static int GetLimitBreakNextPts(int rarityID, int starNum);
    static int GetBeforeLimitBreakPts(int rarityID, int starNum);

    static int GetDisplayedStarCount(int rarityID);  // number of stars to display, from 0 to 7
    static int GetMaxLevel(int rarityID);
    static int GetMaxPts(int rarityID);

    // Returns the row for the rarity of a footballer owned by the player. Defined in
    // UserFootballerManager.cpp.
    static FootballerRarityMaster GetRarityMaster(int userFootballerID);
};

}  // namespace game
