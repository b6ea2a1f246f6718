#pragma once

#include "game/masterdata/LevelInfo.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ClubMaster.h"

namespace game {

// The levels of a club, found by the level itself: the experience at which each begins, counted from the
// first level on, and how much vitality the club then has.
class ClubDatabase : public Database<ClubMaster> {
public:
    static int GetLevelExp(int level);  // 0 where no such level exists

    static LevelInfo GetLevelInfo(int level, int exp);

    // Shows that; the level label may be left out. True at the highest level.
    static bool DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                 const engine::Ptr<engine::Text>& expText,
                                 const engine::Ptr<engine::Image>& expBerImage, int level, int exp);
};

}  // namespace game
