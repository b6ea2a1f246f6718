#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerRarityMaster.h"

namespace game {

// The steps of rarity, each with its level caps and what its five limit breaks take. A limit break is reached
// with a total of points (stars) that grows from break to break.
class FootballerRarityDatabase : public Database<FootballerRarityMaster> {
public:
    // By the number of limit breaks done. -1: there is no such step.
    static int GetCurrentLimitBreakLevel(int rarityID, int limitBreakNum);  // the level cap now
    static int GetNextLimitBreakLevel(int rarityID, int limitBreakNum);     // and after one more
    static int GetCurrentLimitBreakPts(int rarityID, int limitBreakNum);    // points that the last one took
    static int GetLimitBreakPts(int rarityID, int limitBreakNum);           // points that the next one takes
    static int GetLimitBreakCost(int rarityID, int limitBreakNum);          // and its price for each material

    // By a total of points.
    static int GetLimitBreakLevel(int rarityID, int starNum);      // the level cap that it reaches
    static int GetLimitBreakNextPts(int rarityID, int starNum);    // the next total that counts
    static int GetBeforeLimitBreakPts(int rarityID, int starNum);  // the last total that counted

    static int ShownStars(int rarityID);  // 0 to 7: pictures and filters know no more
    static int GetMaxLevel(int rarityID);
    static int GetMaxPts(int rarityID);

    // Of a footballer that the player owns; his UserFootballerManager answers.
    static FootballerRarityMaster GetRarityMaster(int userFootballerID);
};

}  // namespace game
