#pragma once
#include <vector>

#include "game/masterdata/LevelInfo.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerLevelMaster.h"

namespace game {

// Total experience required for each level. Levels are grouped by experience curve; the rarity of a card
// determines its group.
class FootballerLevelDatabase : public Database<FootballerLevelMaster> {
public:
    static constexpr int FootballerLevelMin = 1;

    static std::vector<FootballerLevelMaster> GetLevelDatas(int levelGroupID);  // in ascending order of level
    static int GetMaxLevel(int levelGroupID);
    static FootballerLevelMaster GetLevelData(int levelGroupID, int level);
    static int GetLevelExp(int levelGroupID, int level);  // total experience required to reach the level

    // For a footballer owned by the player. Defined in UserFootballerManager.cpp.
    static FootballerLevelMaster GetLevelMaster(int userFootballerID);

    static LevelInfo GetLevelInfo(int level, int rarityId, int limitBreakNum, int exp);

    // Displays the level info. Returns true if the footballer has reached the level cap.
    static bool DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                 const engine::Ptr<engine::Text>& expText,
                                 const engine::Ptr<engine::Image>& expBerImage, int level, int rarityId,
                                 int limitBreakNum, int exp);
};

}  // namespace game
