#pragma once

#include "game/masterdata/LevelInfo.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ClubMaster.h"

namespace game {

// Club levels, with the total experience required for each level and the club's maximum vitality. The key is
// the level.
class ClubDatabase : public Database<ClubMaster> {
public:
    static int GetLevelExp(int level);  // total experience required; 0 if the level doesn't exist

    static LevelInfo GetLevelInfo(int level, int exp);

    // Displays a club's level and experience. `levelText` can be null. Returns true if the club has reached
    // the maximum level.
    static bool DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                 const engine::Ptr<engine::Text>& expText,
                                 const engine::Ptr<engine::Image>& expBerImage, int level, int exp);
};

}  // namespace game
