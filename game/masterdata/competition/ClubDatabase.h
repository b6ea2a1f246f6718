#pragma once

#include "game/masterdata/LevelInfo.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ClubMaster.h"

namespace game {

// Club levels. The key is the level; each row contains the total experience required and the club's maximum
// vitality.
class ClubDatabase : public Database<ClubMaster> {
public:
    static int GetLevelExp(int level);  // 0 if the level doesn't exist

    static LevelInfo GetLevelInfo(int level, int exp);

    // Displays the level info. `levelText` may be null. Returns true at the maximum level.
    static bool DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                 const engine::Ptr<engine::Text>& expText,
                                 const engine::Ptr<engine::Image>& expBerImage, int level, int exp);
};

}  // namespace game
